import type { Provider } from '@angular/core';
import { CoreInjectionTokens as tokens } from '../../common/core-injection-tokens';
import { DesktopAppInformationService } from '../../common/information/desktop-app-information-service';
import { DesktopDeviceInformationService } from '../../common/information/desktop-device-information-service';
import { HostDesktopStateService } from '../desktop-state/host-desktop-state-service';
import { ConfigurationGateway } from '../gateways/configuration-gateway';
import { ContactsGateway } from '../gateways/contacts-gateway';
import { CoreGateway } from '../gateways/core-gateway';
import { DesktopLanguageService } from '../localization/desktop-language-service';
import { NetworkService } from '../network/network-service';
import { AppRoutes } from '../routing/app-routes';
import { StorageMutatorService } from '../storage/storage-mutator-service';
import { StorageService } from '../storage/storage-service';

/** A service reached by its class and by its token is one object. */
export const coreTokenBindings: Provider[] = [
  { provide: tokens.AppInformationService, useExisting: DesktopAppInformationService },
  { provide: tokens.DeviceInformationService, useExisting: DesktopDeviceInformationService },
  { provide: tokens.DesktopStateService, useExisting: HostDesktopStateService },
  { provide: tokens.NetworkService, useExisting: NetworkService },
  { provide: tokens.LanguageService, useExisting: DesktopLanguageService },
  { provide: tokens.AppRoutes, useValue: AppRoutes },
  { provide: tokens.ConfigurationGateway, useExisting: ConfigurationGateway },
  { provide: tokens.CoreGateway, useExisting: CoreGateway },
  { provide: tokens.StorageService, useExisting: StorageService },
  { provide: tokens.ContactsGateway, useExisting: ContactsGateway },
  { provide: tokens.storageMutatorService, useExisting: StorageMutatorService },
];
