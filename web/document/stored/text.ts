import { type Box, SPINE_TEXT, type Text, type TextStyles } from '../project';
import { drawnStyle, styleOfFace } from '../texts/fonts';
import { isPrinted, isWritten } from '../texts/is-printed';
import {
  type NodePlace,
  type StoredNode,
  type TextLayout,
  type WriteNode,
  type Writing,
  alphaChild,
  lockChildren,
  readCommon,
  linkAttributes,
  withHash,
  withoutHash,
} from './node';
import { cdata, escapeXml, jsonForXml, plainNumber, returnUpto4Decimal as cm, survivesCdata } from './xml';

/** The box behind a text is a node of its own, named after the text and just below it. */
const boxName = (text: Pick<Text, 'name'>): string => `rect-${text.name}`;
/** Whether a text has its own box. The spine's text has the strip along the spine, stored with the cover. */
const hasBox = (text: Text): boolean => text.boxFill !== undefined && text.name !== SPINE_TEXT;

/** The number of nodes that a text takes. */
export const textDepth = (text: Text): number => (hasBox(text) ? 2 : 1);

/** The word that the simple editor shows in place of an unwritten text. `hintLook` is its look. */
const HINT = 'Text';
/** The simple editor's words on the back of advent calendars, which look as if the customer wrote them. */
const ADVENT_HINT = 'Enter your text here';
/** The words that older programs put on the spine of a book until it had a title. */
const SPINE_HINT = 'Type your text here';
const hintLook = { fill: '#000000', opacity: 0.3 };

export const writeText: WriteNode<Text> = (text, place, writing) => {
  const depth = place.depth + textDepth(text) - 1;
  const isSpine = text.name === SPINE_TEXT;
  const isSeen = isPrinted(text);
  const isHint = writing.isSimple && !text.isPT && !isSeen;
  const look = isHint ? { ...text, ...hintLook } : text;
  // Other editors would show the name of a text that has no words.
  const words = isHint ? HINT : isWritten(text) ? text.text : (text.pt ?? text.text);
  // Words that equal their placeholder count as unwritten. If somebody wrote them, the placeholder is left out.
  const isOwnHint = isHint ? text.pt === writing.context.newText : isWritten(text) && text.text === text.pt;
  const hint = isOwnHint ? undefined : text.pt;
  const layout = layoutOf(isHint ? { ...look, text: HINT, styles: undefined } : text, writing);
  const { place: own = text, ground = text } = layout;
  const { fontWeight, fontStyle } = drawnStyle(text);
  const styles = text.styles && Object.keys(text.styles).length ? ` ${cdata(jsonForXml(text.styles))}` : '';
  return (
    (hasBox(text) ? writeBox(text, ground, place, isSeen) : '') +
    `<node type="text" isSystemText="false" depth="${depth}"${linkAttributes(text, place)}` +
    ` isPrint="${isSeen}" nodeId="${depth + 1}"` +
    ` isLocked="${isSpine || (text.isLocked ?? false)}" pixelPerUint="71" textPerReduced="1" copyed="true"` +
    ` application="ONL"${text.owner === 'admin' ? ' owner="admin"' : ''}` +
    `${text.isContentLocked ? ' isEditLocked="true"' : ''}>` +
    `<xpos>${cm(own.left - place.sheet.left)}</xpos><ypos>${cm(own.top)}</ypos>` +
    `<width>${cm(own.width)}</width><height>${cm(own.height)}</height>${lockChildren(text, writing)}` +
    `<text_type>${escapeXml(text.textType ?? 'type_normal')}</text_type><isPT>${text.isPT ?? false}</isPT><frame/>` +
    `<fontfamilly>${escapeXml(text.fontFamily)}</fontfamilly>` +
    `<fontweight>${fontWeight}</fontweight><fontstyle>${fontStyle}</fontstyle>` +
    `<fontsize>${plainNumber(text.fontSize)}</fontsize><fontcolor>${withoutHash(look.fill)}</fontcolor>` +
    `<align>${escapeXml(text.textAlign ?? 'left')}</align><rotation>${cm(text.angle)}</rotation>` +
    '<scalex>1</scalex><scaley>1</scaley>' +
    (text.backgroundColor ? `<backgroundColor>${withoutHash(text.backgroundColor)}</backgroundColor>` : '') +
    alphaChild(look) +
    (isHint ? typedLook(text) : '') +
    (hint ? `<pt>${cdata(hint)}</pt>` : '') +
    (styles && `<styles>${styles}</styles>`) +
    `<textLines>${cdata(jsonForXml(layout.lines))}</textLines><styleMap>${cdata(jsonForXml(layout.lineMap))}</styleMap>` +
    `<textData>${cdata(words)}</textData>` +
    (survivesCdata(words) ? '' : `<typedText>${cdata(jsonForXml(words))}</typedText>`) +
    `<name>${escapeXml(text.name)}</name><defaultText>${cdata(layout.svg)}</defaultText><pathText><![CDATA[]]></pathText>` +
    (text.lineHeight ? `<lineHeight>${plainNumber(text.lineHeight)}</lineHeight>` : '') +
    (text.textEffects?.length
      ? `<textEffects>${text.textEffects.map((name) => `<effect name="${escapeXml(name)}"/>`).join('')}</textEffects>`
      : '') +
    '</node>'
  );
};

/** Boxes are printed as they are stored, so the box of an unwritten text has no colour. */
function writeBox(text: Text, ground: Box, { depth, sheet }: NodePlace, isSeen: boolean): string {
  const box = { ...ground, left: ground.left - sheet.left };
  const waiting = isSeen || text.boxFill === 'transparent' ? undefined : text.boxFill;
  return writeRect(boxName(text), depth, box, waiting ? undefined : text.boxFill, text.angle, waiting);
}

/** The colour and opacity for the words that will replace a hint, if they aren't the usual ones. */
const typedLook = ({ fill, opacity = 1 }: Text): string =>
  (fill === hintLook.fill ? '' : `<typedColor>${withoutHash(fill)}</typedColor>`) +
  (opacity === 1 ? '' : `<typedAlpha>${opacity}</typedAlpha>`);

/** A text that can't be laid out because its font is broken is stored without a drawing, and isn't lost. */
function layoutOf(text: Text, { texts }: Writing): TextLayout {
  try {
    return texts(text);
  } catch {
    const lines = text.text.split('\n');
    return { lines, lineMap: Object.fromEntries(lines.map((_, line) => [line, { line, offset: 0 }])), svg: '' };
  }
}

export const writeRect = (
  name: string,
  depth: number,
  box: Box,
  fill = 'transparent',
  angle?: number,
  waiting?: string,
): string =>
  `<node type="rect" name="${escapeXml(name)}" depth="${depth}" nodeId="${depth + 1}">` +
  `<x>${cm(box.left)}</x><y>${cm(box.top)}</y><width>${cm(box.width)}</width><height>${cm(box.height)}</height>` +
  `<backgroundColor>${escapeXml(fill || 'transparent')}</backgroundColor>` +
  (angle === undefined ? '' : `<rotation>${cm(angle)}</rotation>`) +
  `${waiting ? `<typedColor>${escapeXml(waiting)}</typedColor>` : ''}</node>`;

/** `boxes` holds the page's rectangles by name. */
export function readText(node: StoredNode, boxes: ReadonlyMap<string, StoredNode>): Text {
  const common = readCommon(node, 'user');
  const { isSimple } = node.reading;
  const box = boxes.get(boxName(common));
  const own = { left: node.number('xpos') + node.sheet.left, top: node.number('ypos') };
  const place = box ? cornerOfBox(box, own.left) : own;
  const face = styleOfFace(node.text('fontfamilly') ?? 'Roboto');
  const words = typedText(node);
  const isHint = isUntouched(node, words);
  const scale = node.number('scaley', 1) || 1;
  const colour = (name: string): string | undefined => {
    const stored = node.text(name);
    return stored && withHash(stored);
  };
  const isPT = node.text('isPT') === 'true' || undefined;
  // Older programs showed a hint dimmed and on a background of its own, and the simple editor dims it, too. Neither
  // applies to the words that replace the hint.
  const isDimmed = isHint && !isPT && (isSimple || node.reading.isOlder);
  const stored = plainColour(colour('backgroundColor') ?? 'transparent');
  const ground = stored === 'transparent' || (isDimmed && node.reading.isOlder) ? undefined : stored;
  // Older programs made the coloured field behind a text higher than its lines, so it is read as a box.
  const field = node.reading.isOlder && !box && !isHint ? ground : undefined;
  const effects = node.list('textEffects', 'effect').flatMap((effect) => effect.getAttribute('name') || []);
  return {
    ...common,
    opacity: isDimmed ? node.unusual('typedAlpha', 1) : common.opacity,
    elementType: 'text',
    ...place,
    width: (box ?? node).number('width'),
    height: (box ?? node).number('height'),
    angle: node.number('rotation'),
    boxFill: field ?? (box && plainColour(box.text('typedColor') ?? box.text('backgroundColor') ?? 'transparent')),
    text: isHint ? '' : words,
    pt: node.text('pt') ?? (isHint ? node.reading.newText : undefined),
    isPT,
    textType: node.text('text_type') === 'type_normal' ? undefined : node.text('text_type'),
    fontFamily: face.fontFamily,
    fontSize: node.number('fontsize', 16) * scale,
    // Older programs only stored the name of a face, such as "Roboto-Bold".
    fontWeight: [node.text('fontweight'), face.fontWeight].includes('bold') ? 'bold' : undefined,
    fontStyle: [node.text('fontstyle'), face.fontStyle].includes('italic') ? 'italic' : undefined,
    lineHeight: node.unusual('lineHeight', 0) ?? (node.reading.namesCopies ? 1.2 : undefined),
    textAlign: (node.text('align') as Text['textAlign']) ?? 'left',
    fill: (isHint && colour('typedColor')) || (colour('fontcolor') ?? '#000000'),
    backgroundColor: field ? undefined : ground,
    styles: readStyles(node.text('styles')),
    textEffects: effects.length ? effects : undefined,
  };
}

/** Older programs measured a text's box on a right half from the spread's corner, but the text from the half's. */
function cornerOfBox(box: StoredNode, left: number): Pick<Box, 'left' | 'top'> {
  const [x, half] = [box.number('x'), box.sheet.left];
  return { left: Math.abs(x - left) < Math.abs(x + half - left) ? x : x + half, top: box.number('y') };
}

/**
 * Whether a text still has the words that it had when it was new, in any language. The document shows this by not
 * printing the text or, if placeholders are printed, by the same words in the placeholder. The simple editor always
 * uses the same word, and dims it.
 */
function isUntouched(node: StoredNode, words: string): boolean {
  const isSample = words === node.text('pt');
  if (node.text('isPT') === 'true') return isSample;
  if (!words.trim()) return node.reading.isSimple;
  if (node.reading.namesCopies && words === ADVENT_HINT) return true;
  if (node.text('name') === SPINE_TEXT && words === SPINE_HINT) return true;
  if (node.reading.isSimple && words === HINT) return node.number('alpha', 1) === hintLook.opacity;
  return (node.attribute('isPrint') ?? String(!isSample)) === 'false';
}

/**
 * Replaces a semi-transparent colour, which the printed format doesn't support, by an opaque one or by none. The only
 * name of a colour is "grey", which older programs put thinly behind the texts of a book while it was designed.
 */
export function plainColour(colour: string): string {
  if (colour === 'grey') return 'transparent';
  const long = colour.replace(/^#(.)(.)(.)(.)$/, '#$1$1$2$2$3$3$4$4');
  const [, plain, opacity] = /^(#[\da-f]{6})([\da-f]{2})$/i.exec(long) ?? [];
  if (!plain) return colour;
  return Number.parseInt(opacity!, 16) < 128 ? 'transparent' : plain;
}

function typedText(node: StoredNode): string {
  const typed = node.text('typedText');
  return typed ? String(JSON.parse(typed)) : (node.text('textData') ?? '');
}

/** Invalid styles are dropped, so that only the text loses its colours and the project still opens. */
function readStyles(json = '{}'): TextStyles | undefined {
  try {
    const lines = Object.entries(JSON.parse(json) as TextStyles).map(([line, styles]) => {
      const whole = Object.entries(styles ?? {}).filter(([, style]) => style && typeof style === 'object');
      return [line, Object.fromEntries(whole)] as const;
    });
    const styled = lines.filter(([, styles]) => Object.keys(styles).length);
    return styled.length ? (Object.fromEntries(styled) as TextStyles) : undefined;
  } catch {
    return undefined;
  }
}
