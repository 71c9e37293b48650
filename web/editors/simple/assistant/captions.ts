import { Injectable } from '@angular/core';
import { services } from '#web/core/edition/environment';

/** A short text for the photos of one side. */
export interface Caption {
  readonly title: string;
  readonly body: string;
}

const CAPTION_SWITCH_TIMEOUT = 2000;
const CAPTION_REQUEST_TIMEOUT = 8000;
const CAPTION_MAX_TITLE_WORDS = 6;
const CAPTION_MAX_BODY_WORDS = 30;

/**
 * Gets captions from an external service. The service sees the photos, so the customer has to agree first. Returns
 * undefined on any error.
 */
@Injectable({ providedIn: 'root' })
export class CaptionService {
  private readonly settings = services.captions;
  /** The name under which customers know the service. Undefined if the edition has no caption service. */
  readonly name = this.settings?.key ? this.settings.name : undefined;
  /** The answer of the remote switch, which is asked only once. */
  private cachedEnabled?: boolean;

  /** Photos are sent by their `src`. Only data URLs and web addresses can be sent, others are skipped. */
  async generateCaption(
    photos: readonly { readonly src: string }[],
    language: string,
    userContext = '',
    signal?: AbortSignal,
  ): Promise<Caption | undefined> {
    const { settings } = this;
    if (!settings?.key || !photos.length || !(await this.isEnabledRemotely())) return undefined;
    const parts = photos.flatMap(({ src }) => toImagePart(src) ?? []);
    if (!parts.length) return undefined;
    try {
      const limit = AbortSignal.timeout(CAPTION_REQUEST_TIMEOUT);
      const reply = await fetch(`${settings.address}?key=${encodeURIComponent(settings.key)}`, {
        method: 'POST',
        headers: { 'content-type': 'application/json' },
        body: JSON.stringify({ contents: [{ parts: [{ text: buildPrompt(language, userContext) }, ...parts] }] }),
        signal: signal ? AbortSignal.any([signal, limit]) : limit,
      });
      if (!reply.ok) throw new Error(`The service answered ${reply.status}.`);
      return parseCaption(await reply.json());
    } catch (error) {
      if (!signal?.aborted) console.warn('Caption generation failed, falling back to a simple caption.', error);
      return undefined;
    }
  }

  /** Whether the remote switch allows captions. Also true if the switch can't be reached. */
  private async isEnabledRemotely(): Promise<boolean> {
    const address = this.settings?.switch;
    if (this.cachedEnabled !== undefined || !address) return this.cachedEnabled ?? true;
    const reply = await fetch(address, { signal: AbortSignal.timeout(CAPTION_SWITCH_TIMEOUT) })
      .then((answer) => (answer.ok ? (answer.json() as Promise<{ enabled?: unknown } | null>) : undefined))
      .catch(() => undefined);
    return (this.cachedEnabled = reply?.enabled !== false);
  }
}

function toImagePart(src: string) {
  const [, type, data] = /^data:([^;,]+);base64,(.+)$/s.exec(src) ?? [];
  if (type && data) return { inline_data: { mime_type: type, data } };
  return /^https?:\/\//i.test(src) ? { file_data: { mime_type: 'image/jpeg', file_uri: src } } : undefined;
}

const buildPrompt = (language: string, userContext: string): string => `\
You are a professional photobook story writer.

Analyze all the attached photos together. These photos belong to one photobook page.
Generate one short and meaningful text for the complete page.

Instructions:
- Treat all photos as one combined memory.
- Do not write a separate caption for each photo.
- Identify the common mood, activity, occasion, or story.
- Do not invent names, locations, relationships, dates, or events.
- Use only details clearly visible in the photos or provided in the user context.
- Do not use phrases like "these photos show", "in this image", or "the pictures".
- Keep the writing natural, warm, and suitable for a printed photobook.
- Avoid hashtags and emojis.
- Avoid overly dramatic or generic wording.
- Maximum title length: ${CAPTION_MAX_TITLE_WORDS} words.
- Maximum body length: ${CAPTION_MAX_BODY_WORDS} words.

Writing style: warm, concise, photobook-appropriate.
Language: ${language}
User context: ${userContext}

Return only valid JSON in this exact format:

{
  "title": "",
  "body": ""
}`;

interface CaptionAnswer {
  readonly candidates?: readonly { readonly content?: { readonly parts?: readonly { readonly text?: unknown }[] } }[];
}

/**
 * Extracts the caption from the service's answer, which may be wrapped in a code fence. Returns undefined if the title
 * or body is missing.
 */
export function parseCaption(answer: unknown): Caption | undefined {
  const text = (answer as CaptionAnswer | null)?.candidates?.[0]?.content?.parts?.[0]?.text;
  if (typeof text !== 'string') return undefined;
  const bare = text
    .trim()
    .replace(/^```(json)?\s*/i, '')
    .replace(/\s*```$/, '');
  let fields: Partial<Record<keyof Caption, unknown>> | null;
  try {
    fields = JSON.parse(bare) as typeof fields;
  } catch {
    return undefined;
  }
  if (typeof fields?.title !== 'string' || typeof fields.body !== 'string') return undefined;
  const title = truncateWords(fields.title.trim(), CAPTION_MAX_TITLE_WORDS);
  const body = truncateWords(fields.body.trim(), CAPTION_MAX_BODY_WORDS);
  return title && body ? { title, body } : undefined;
}

/** Cuts a text to a number of words. A text within the limit keeps its original whitespace. */
function truncateWords(text: string, most: number): string {
  const words = text.split(/\s+/).filter(Boolean);
  return words.length > most ? words.slice(0, most).join(' ') : text;
}
