/*
 * Binds the React Redux hooks to this application's state and store types, without changing what
 * they do.
 */
import { useDispatch, useSelector, useStore } from 'react-redux';
import type { AppStore } from './held-store';
import type { RootState } from './root';

export const useAppSelector = useSelector.withTypes<RootState>();
export const useAppDispatch = useDispatch.withTypes<AppStore['dispatch']>();
export const useAppStore = useStore.withTypes<AppStore>();
