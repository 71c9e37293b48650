/**
 * Emojis, including digits on keycaps. None of our fonts have them, and printing would leave a box in their place. The
 * invisible characters that modify or join emojis are included. ©, ® and ™ count as emojis in Unicode, but are ordinary
 * letters here.
 */
const EMOJI =
  /(?<=[©®™])\uFE0F|(?![©®™])(?:[#-9]\uFE0F?\u20E3|[\p{Extended_Pictographic}\u2190-\u21FF\u2600-\u27BF\u{10000}-\u{10FFFF}])[\uFE0F\u200D]*/gu;

export const removeEmoji = (text: string): string => text.replace(EMOJI, '');
