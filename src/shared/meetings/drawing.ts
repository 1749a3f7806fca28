import * as v from 'valibot';

// What a meeting page and the overlay's drawing library say to each other. The main process passes it on unread.

const id = v.union([v.string(), v.number()]);
const share = v.pipe(v.number(), v.finite());

/** Of "sa-connect", "sa-color-updated" and "sa-remove-annotator". */
export const annotatorSchema = v.object({ id, name: v.optional(v.string()), color: v.optional(v.string()) });

/** Of "sa-map-event", once the main process has added the display's size. */
export const strokeSchema = v.object({
  id,
  /** Each as [x, y], in shares of the display's width and height. */
  points: v.array(v.tuple([share, share])),
  /** Goes on from the annotator's last point. */
  continues: v.optional(v.boolean()),
  physicalWidth: v.number(),
  physicalHeight: v.number(),
});

export type AnnotatorId = v.InferOutput<typeof id>;
