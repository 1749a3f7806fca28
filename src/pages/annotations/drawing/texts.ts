const en = {
  pen: 'Draw on the screen',
  start: 'Click the pen to draw on your screen.',
  stop: 'Click the pen again to use your programs.',
  colors: 'Pen color',
  clear: 'Clear',
};

export type DrawingTexts = typeof en;

const texts: Record<string, DrawingTexts> = {
  'en-GB': { ...en, colors: 'Pen colour' },
  de: {
    pen: 'Auf dem Bildschirm zeichnen',
    start: 'Klicken Sie auf den Stift, um zu zeichnen.',
    stop: 'Klicken Sie erneut auf den Stift, um Ihre Programme zu bedienen.',
    colors: 'Stiftfarbe',
    clear: 'Löschen',
  },
  es: {
    pen: 'Dibujar en la pantalla',
    start: 'Haga clic en el lápiz para dibujar en la pantalla.',
    stop: 'Vuelva a hacer clic en el lápiz para usar sus programas.',
    colors: 'Color del lápiz',
    clear: 'Borrar',
  },
  fr: {
    pen: 'Dessiner à l’écran',
    start: 'Cliquez sur le crayon pour dessiner à l’écran.',
    stop: 'Cliquez de nouveau sur le crayon pour utiliser vos programmes.',
    colors: 'Couleur du crayon',
    clear: 'Effacer',
  },
  it: {
    pen: 'Disegna sullo schermo',
    start: 'Fai clic sulla penna per disegnare sullo schermo.',
    stop: 'Fai di nuovo clic sulla penna per usare i programmi.',
    colors: 'Colore della penna',
    clear: 'Cancella',
  },
  ja: {
    pen: '画面に描画',
    start: 'ペンをクリックすると画面に描画できます。',
    stop: 'もう一度ペンをクリックすると操作に戻ります。',
    colors: 'ペンの色',
    clear: '消去',
  },
  nl: {
    pen: 'Op het scherm tekenen',
    start: 'Klik op de pen om op uw scherm te tekenen.',
    stop: 'Klik opnieuw op de pen om uw programma’s te gebruiken.',
    colors: 'Penkleur',
    clear: 'Wissen',
  },
};

export const drawingTexts = (language = ''): DrawingTexts => texts[language] ?? texts[language.slice(0, 2)] ?? en;
