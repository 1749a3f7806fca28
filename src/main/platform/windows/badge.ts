const defaultStyle = {
  fontColor: '#fff',
  fontSize: 10,
  fontFamily: '"Noto Sans", sans-serif',
  color: '#ed1c24',
  /** Scales the text to the disc. */
  fit: false,
  radius: 8,
  borderColor: '#fff',
  borderSize: 1.5,
};

/** Only a page has a canvas. Written as text, so that no minifier or compiler helper gets into what the page runs. */
const drawBadge = `function drawBadge(content, style) {
  const { radius } = style;
  const canvas = document.createElement('canvas');
  canvas.width = canvas.height = Math.ceil(2 * radius);
  const context = canvas.getContext('2d');

  for (const [color, size] of [[style.borderColor, radius], [style.color, radius - style.borderSize]]) {
    context.fillStyle = color;
    context.beginPath();
    context.arc(radius, radius, size, 0, 2 * Math.PI);
    context.fill();
  }

  context.font = style.fontSize + 'px/1 ' + style.fontFamily;
  context.fillStyle = style.fontColor;
  context.textAlign = 'center';
  // By the ink: the "middle" baseline centres the font's box, in which digits stand high.
  const { width, actualBoundingBoxAscent: above, actualBoundingBoxDescent: below } = context.measureText(content);
  const scale = style.fit ? (Math.cos(Math.atan(style.fontSize / width)) * 2 * radius) / width : 1;
  context.setTransform(scale, 0, 0, scale, radius, radius);
  context.fillText(content, 0, (above - below) / 2);
  return canvas.toDataURL('image/png');
}`;

/** A script whose value is the badge as a data address. Each brings the function along: the page may have reloaded. */
export function updateExecScript(content: string, style?: Partial<typeof defaultStyle>): string {
  return `${drawBadge}\ndrawBadge(${JSON.stringify(content)}, ${JSON.stringify({ ...defaultStyle, ...style })})`;
}
