import { inject } from '@angular/core';
import { Router, type Routes } from '@angular/router';
import { map } from 'rxjs';
import { pluginPaths } from '../registry/paths';
import { VoicePluginApi } from './voice-plugin-api';

/** The page is a step of the sign-in: at any other time nothing would lead on from it. */
function onlyWithoutCallMode() {
  const start = inject(Router).createUrlTree(['main', pluginPaths.chat]);
  return inject(VoicePluginApi).isUnknownCallMode$.pipe(map((isUnknown) => isUnknown || start));
}

export const callModeSelectionRoutes: Routes = [
  {
    path: '',
    canActivate: [onlyWithoutCallMode],
    loadComponent: async () => (await import('./call-mode-selection')).CallModeSelection,
  },
];
