/*
 * Gives callers one method per kind of toast and hands the text to the integration service with
 * the matching ToastKind, so that they need not know the kinds.
 */
import { Injectable, inject } from '@angular/core';
import { KessaCcIntegrationService } from './kessa-cc-integration-service';
import { ToastKind } from './rtd-integration-gateway';

@Injectable()
export class RtdToastService {
  private readonly integration = inject(KessaCcIntegrationService);

  showToast(text: string): void {
    this.integration.addToast(text, ToastKind.DEFAULT);
  }

  showErrorToast(text: string): void {
    this.integration.addToast(text, ToastKind.ERROR);
  }

  showWarningToast(text: string): void {
    this.integration.addToast(text, ToastKind.WARNING);
  }
}
