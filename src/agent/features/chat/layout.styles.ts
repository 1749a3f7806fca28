export const narrowWindow = '@media (max-width: 1200px)';

/** Conversation, composer and footer line up in the middle one of three columns, which gives way in a small window. */
export const threeColumns = {
  display: 'grid',
  gridTemplateColumns: 'minmax(48px, 24%) minmax(min(520px, 100% - 96px), 900px) minmax(48px, 100vw)',
  [narrowWindow]: {
    gridTemplateColumns: 'minmax(48px, 100px) minmax(min(344px, 100% - 96px), 900px) minmax(48px, 100px)',
  },
};

export const middleColumn = { gridColumn: 2, minWidth: 0 };
