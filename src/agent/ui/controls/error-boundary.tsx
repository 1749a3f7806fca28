/*
 * Replaces children that throw while rendering with a template or a default message. React takes
 * the new state from the error first, renders again with it, and then hands the error to
 * `componentDidCatch`.
 */
import { css } from '@emotion/css';
import { Component, type PropsWithChildren, type ReactNode } from 'react';
import { createLocalizedStrings } from '../../model';
import { componentErrorStrings } from './error-boundary.strings';

const container = css({ position: 'relative', width: '100%', height: '100%', fontSize: 16 });
const message = css({ padding: 12, fontWeight: 700, textAlign: 'center' });

/** Confines a failure to render to its children, which stay replaced until it is unmounted. */
export class ErrorBoundary extends Component<
  PropsWithChildren<{ errorTemplate?: ReactNode; onError?: (error: unknown) => void }>
> {
  override state = { isInError: false };

  /**
   * Keeps only the fact of the failure; the error itself goes to `onError`.
   */
  static getDerivedStateFromError() {
    return { isInError: true };
  }

  override componentDidCatch(error: unknown) {
    this.props.onError?.(error);
  }

  override render() {
    if (!this.state.isInError) return this.props.children;
    // Only null or undefined brings the default message, so an empty template shows an empty box.
    return (
      <div data-qa="component-error" className={container}>
        {this.props.errorTemplate ?? (
          <p className={message}>{createLocalizedStrings(componentErrorStrings).componentFailedToRender}</p>
        )}
      </div>
    );
  }
}
