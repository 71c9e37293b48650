import type { FastifyInstance } from 'fastify';

/** Escapes a text for HTML, including attribute values in quotes. */
export const escaped = (text: string): string =>
  text.replace(/[&<>"']/g, (character) => `&#${character.charCodeAt(0)};`);

/** An HTML page that the shop serves itself, outside the program. */
export const plainPage = (title: string, look: string, content: string, language = 'en'): string => `<!doctype html>
<html lang="${language}">
  <head>
    <meta charset="utf-8" />
    <meta name="viewport" content="width=device-width" />
    <title>${title}</title>
    <style>
      body { margin: 0 auto; padding: 2.5rem 1.5rem; font: 1rem/1.5 'Noto Sans', system-ui, sans-serif; color: #1c1f22; }
      h1 { font-size: 1.6rem; margin: 0 0 1.5rem; }
${look}
    </style>
  </head>
  <body>
    <h1>${title}</h1>
    ${content}
  </body>
</html>
`;

/** Styles for a narrow page with a form. */
export const formLook = `      body { max-width: 28rem; }
      button { padding: 0.75rem 1.25rem; border: 0; border-radius: 10px; background: #23484f; color: #fff; font: inherit; font-weight: 600; }`;

/** Lets the server read data that a page submits by an HTML form. */
export function takeForms(server: FastifyInstance): void {
  server.addContentTypeParser('application/x-www-form-urlencoded', { parseAs: 'string' }, (_, body, done) =>
    done(null, Object.fromEntries(new URLSearchParams(String(body)))),
  );
}
