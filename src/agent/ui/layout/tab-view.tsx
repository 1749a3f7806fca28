import { css } from '@emotion/css';
import { Children, isValidElement, type ReactNode, useState } from 'react';
import { SegmentedControl, type SegmentOption } from '../controls/segmented-control';

export type TabOption = Omit<SegmentOption, 'action'>;

interface TabViewProps {
  id: string;
  tabs: TabOption[];
  /** Shown to the right of the tabs. */
  action?: ReactNode;
  ariaLabels: { nav: string; tabs: string; actions: string };
  /** One `TabViewPanel` a tab, in the same order. */
  children: ReactNode;
}

const header = css({ display: 'flex', flexWrap: 'wrap', justifyContent: 'space-between', gap: 12, marginBottom: 20 });
const body = css({ height: '100%' });

export function TabViewPanel(props: { id: string; className?: string; children: ReactNode }) {
  return <div {...props} />;
}

export function TabView({ id, tabs, action, ariaLabels, children }: TabViewProps) {
  // By id, so that the choice outlasts tabs that come and go. When the chosen one goes, the first takes over.
  const [chosenId, setChosenId] = useState<string>();
  const position = Math.max(
    0,
    tabs.findIndex((tab) => tab.id === chosenId),
  );
  if (tabs[position]?.id !== chosenId) setChosenId(tabs[position]?.id);

  const panels = Children.toArray(children).filter((child) => isValidElement(child) && child.type === TabViewPanel);
  const options = tabs.map((tab) => ({ ...tab, action: () => setChosenId(tab.id) }));
  return (
    <>
      <div className={header}>
        <nav aria-label={ariaLabels.nav}>
          <SegmentedControl id={`${id}-tabs`} options={options} ariaLabel={ariaLabels.tabs} />
        </nav>
        {action && <section aria-label={ariaLabels.actions}>{action}</section>}
      </div>
      <div className={body}>{panels[position]}</div>
    </>
  );
}
