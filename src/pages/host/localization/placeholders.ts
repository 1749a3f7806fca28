import { Injectable } from '@angular/core';
import { DefaultTranspiler, getValue, type TranspileParams } from '@jsverse/transloco';

/** Matches each placeholder of a text, and captures its name. */
export function placeholderPattern(markers: readonly [string, string] = ['{{', '}}']): RegExp {
  const [start, end] = markers.map((marker) => marker.replace(/\W/g, '\\$&'));
  return new RegExp(`${start}(.*?)${end}`, 'g');
}

/**
 * Fills a text's placeholders in one pass. The library's own transpiler reads again what it has put in, so a contact
 * named "{{name}}" would hang the page.
 */
@Injectable()
export class SinglePassTranspiler extends DefaultTranspiler {
  private readonly placeholders = placeholderPattern(this.config.interpolation);

  override transpile(request: TranspileParams): unknown {
    const { value, params = {} } = request;
    if (typeof value !== 'string') return super.transpile(request);
    return value.replace(this.placeholders, (_placeholder, name: string) => getValue(params, name.trim()) ?? '');
  }
}
