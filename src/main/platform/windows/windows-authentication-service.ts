/*
 * Supplies the shared sign-in flow with its window options on Windows, asking for them at each
 * read.
 */
import { AuthenticationService } from '../../authentication/authentication-service';
import { type AppWindowOptions, authWindowParameters } from '../../window/window-parameters';

export class WindowsAuthenticationService extends AuthenticationService {
  protected get authWindowOptions(): AppWindowOptions {
    return authWindowParameters();
  }
}
