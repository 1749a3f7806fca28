import { InjectionToken } from '@angular/core';
import type { HostDesktopStateService } from '../host/desktop-state/host-desktop-state-service';
import type { ConfigurationGateway } from '../host/gateways/configuration-gateway';
import type { ContactsGateway } from '../host/gateways/contacts-gateway';
import type { CoreGateway } from '../host/gateways/core-gateway';
import type { DesktopLanguageService } from '../host/localization/desktop-language-service';
import type { NetworkService } from '../host/network/network-service';
import type { AppRoutes } from '../host/routing/app-routes';
import type { StorageMutatorService } from '../host/storage/storage-mutator-service';
import type { StorageService } from '../host/storage/storage-service';
import type { DesktopAppInformationService } from './information/desktop-app-information-service';
import type { DeviceInformationService } from './information/device-information-service';

/** For code that several windows compile in: each window binds the tokens to what it has. */
export const CoreInjectionTokens = {
  AppInformationService: new InjectionToken<DesktopAppInformationService>('AppInformationService'),
  DeviceInformationService: new InjectionToken<DeviceInformationService>('DeviceInformationService'),
  DesktopStateService: new InjectionToken<HostDesktopStateService>('DesktopStateService'),
  NetworkService: new InjectionToken<NetworkService>('NetworkService'),
  LanguageService: new InjectionToken<DesktopLanguageService>('LanguageService'),
  AppRoutes: new InjectionToken<typeof AppRoutes>('AppRoutes'),
  ConfigurationGateway: new InjectionToken<ConfigurationGateway>('ConfigurationGateway'),
  CoreGateway: new InjectionToken<CoreGateway>('CoreGateway'),
  StorageService: new InjectionToken<StorageService>('StorageService'),
  ContactsGateway: new InjectionToken<ContactsGateway>('ContactsGateway'),
  storageMutatorService: new InjectionToken<StorageMutatorService>('storageMutatorService'),
};
