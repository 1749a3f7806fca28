/*
 * Creating this module hands AuthenticationPluginApi to startAfterInitializers; the module itself
 * declares and provides nothing.
 */
import { NgModule } from '@angular/core';
import { startAfterInitializers } from '../registry/start-after-initializers';
import { AuthenticationPluginApi } from './authentication-plugin-api';

@NgModule()
export class AuthenticationServicesModule {
  constructor() {
    startAfterInitializers(AuthenticationPluginApi);
  }
}
