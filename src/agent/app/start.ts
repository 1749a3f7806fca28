import { AppManager, type GatewayConfig } from '../backend';
import { type LaunchMode, parseLaunchParameters } from '../features/session';
import { hostInteropBridge } from '../host';
import { keepCookiesInMemory, keepCookiesOfTab, replaceAddress } from '../model';
import { type AppStore, backendActions, selectKessaInterop } from '../state';
import { createInteropCallbacks } from './interop-callbacks';

/** Inside the host window. */
export function startMirrowModeApp(store: AppStore, config: GatewayConfig): void {
  keepCookiesInMemory();
  AppManager.reset();
  AppManager.getInstance(config);
  parseLaunchParameters('mirrow');
  hostInteropBridge.initialize(selectKessaInterop(store.getState()), createInteropCallbacks(store));
}

/** In a page of its own. */
export function startStandaloneApp(store: AppStore, config: GatewayConfig, mode: LaunchMode): void {
  keepCookiesOfTab();
  AppManager.getInstance(config).enableCors();
  hostInteropBridge.initialize(selectKessaInterop(store.getState()));
  try {
    parseLaunchParameters(mode);
  } catch {
    replaceAddress('.');
    store.dispatch(backendActions.setStatus({ isDown: true }));
  }
}
