import { InjectionToken } from '@angular/core';
import type { DesktopAppInformationService } from './information/desktop-app-information-service';
import type { DeviceInformationService } from './information/device-information-service';

/** For code that several windows compile in: each window binds the tokens to what it has. */
export const CoreInjectionTokens = {
  AppInformationService: new InjectionToken<DesktopAppInformationService>('AppInformationService'),
  DeviceInformationService: new InjectionToken<DeviceInformationService>('DeviceInformationService'),
  DesktopStateService: new InjectionToken<object>('DesktopStateService'),
  NetworkService: new InjectionToken<object>('NetworkService'),
  LanguageService: new InjectionToken<object>('LanguageService'),
  AppRoutes: new InjectionToken<object>('AppRoutes'),
  ConfigurationGateway: new InjectionToken<object>('ConfigurationGateway'),
  CoreGateway: new InjectionToken<object>('CoreGateway'),
  StorageService: new InjectionToken<object>('StorageService'),
  ContactsGateway: new InjectionToken<object>('ContactsGateway'),
  storageMutatorService: new InjectionToken<object>('storageMutatorService'),
};
