import { Injectable, NgModule } from '@angular/core';

// The plugins and modules that have a place in the host's tables and nothing to offer yet.

@Injectable({ providedIn: 'root' })
export class ArchivingApi {}

@Injectable({ providedIn: 'root' })
export class CallCenterApi {}

@Injectable({ providedIn: 'root' })
export class FilesApi {}

/** The provider module of every plugin that has nothing to start. */
@NgModule()
export class EmptyServicesModule {}

/** The plugins keep their state in their own services. */
@NgModule()
export class StateStoreRootModule {}
