import type { ReactNode } from 'react';

interface StrellEmptyStateProps {
  /** A `StrellIcon` is drawn inside the brand's speech bubble. */
  image?: ReactNode;
  title: string;
  subTitle?: string;
}

export function StrellEmptyState({ image, title, subTitle }: StrellEmptyStateProps) {
  return (
    <div className="strell-empty">
      {image}
      <h2>{title}</h2>
      {subTitle && <p>{subTitle}</p>}
    </div>
  );
}
