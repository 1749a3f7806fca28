import { pluginPaths } from '../../plugins/registry/paths';

/** The path of each route. A plugin area's address is "/main/" followed by its path. */
export const AppRoutes = {
  ...pluginPaths,
  blank: '/',
  main: 'main',
  authentication: 'authentication',
  authenticationFailed: 'authentication/failed',
  welcomeTour: 'welcome-tour',
  loading: 'loading',
} as const;
