import { useEffect, useState } from 'react';
import { shallowEqual } from 'react-redux';
import type { Destination } from '../../../model';
import { callDestinationsActions, useAppDispatch } from '../../../state';

const steadyMs = 400;

/** Has the host report the presence of the people in view, once they have stayed there. */
export function usePresenceOfRows(rowsInView: Destination[]): void {
  const dispatch = useAppDispatch();
  const [people, setPeople] = useState<string[]>([]);
  const inView = rowsInView.flatMap(({ imUserId }) => imUserId || []);
  if (!shallowEqual(inView, people)) setPeople(inView);

  useEffect(() => {
    const timer = setTimeout(() => dispatch(callDestinationsActions.setVisibleCompanyDestinations(people)), steadyMs);
    return () => clearTimeout(timer);
  }, [people, dispatch]);
}
