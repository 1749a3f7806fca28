import { provideHttpClient } from '@angular/common/http';
import { enableProdMode } from '@angular/core';
import { bootstrapApplication } from '@angular/platform-browser';
import { DiagnosticAppComponent } from './diagnostic-app';

enableProdMode();
bootstrapApplication(DiagnosticAppComponent, { providers: [provideHttpClient()] }).catch((error) =>
  console.error('Unhandled exception', error),
);
