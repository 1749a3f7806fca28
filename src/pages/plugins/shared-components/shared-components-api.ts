import { Injectable } from '@angular/core';
import { initials } from '#kit/initials';

@Injectable({ providedIn: 'root' })
export class SharedComponentsApi {
  /** The address of a round picture of the name's initials, for places that can't hold a `strell-avatar`. */
  generateAvatar(name: string, size: number): string {
    const letters = initials(name).replace(/[<&]/g, '');
    const picture = `<svg xmlns="http://www.w3.org/2000/svg" width="${size}" height="${size}" viewBox="0 0 32 32"><circle cx="16" cy="16" r="16" fill="#0b5d7a"/><text x="16" y="20.5" fill="#fff" font-family="sans-serif" font-size="13" text-anchor="middle">${letters}</text></svg>`;
    return `data:image/svg+xml,${encodeURIComponent(picture)}`;
  }
}
