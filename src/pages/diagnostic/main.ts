import { provideHttpClient } from '@angular/common/http';
import { enableProdMode } from '@angular/core';
import { bootstrapApplication } from '@angular/platform-browser';
import { pressHeldKeysOnce } from '#kit/held-enter';
import { DiagnosticAppComponent } from './diagnostic-app';

pressHeldKeysOnce();
enableProdMode();
bootstrapApplication(DiagnosticAppComponent, { providers: [provideHttpClient()] }).catch((error) =>
  console.error('Unhandled exception', error),
);
