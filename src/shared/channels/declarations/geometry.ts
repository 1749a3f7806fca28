export interface Area {
  x: number;
  y: number;
  width: number;
  height: number;
}

/** A display, as pages get it. */
export interface DisplayRecord {
  id: string;
  bounds: Area;
  size: { width: number; height: number };
  workArea: Area;
}
