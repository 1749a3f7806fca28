import { Injectable, type Type } from '@angular/core';

interface BuildEnvironment {
  production: boolean;
  platform: 'web' | 'desktop-shell';
  /** Modules that only some builds contain. */
  optionalModules: Type<unknown>[];
}

/** The page is built as a plain web page: it reaches the desktop through its bridge alone. */
export const buildEnvironment: BuildEnvironment = { production: false, platform: 'web', optionalModules: [] };

@Injectable({ providedIn: 'root' })
export class PlatformFlags {
  readonly isWeb = buildEnvironment.platform === 'web';
  readonly isDesktopShell = buildEnvironment.platform === 'desktop-shell';
}
