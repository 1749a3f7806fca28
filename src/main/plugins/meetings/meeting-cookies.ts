/*
 * Removes the listed cookies from the shell's session and logs the outcome instead of throwing.
 */
import type { Logger } from '#shared/logging/prefixed-logger';
import { session } from '#shell';

const meetingCookies = ['aat', 'userCache'];

/** By these the meeting service would know the former user. Never rejects. */
export async function clearMeetingCookies(logger: Logger): Promise<void> {
  try {
    const cookies = (await session.cookies.list()).filter(({ name }) => meetingCookies.includes(name));
    // One refused removal rejects the whole Promise.all, so the success line below is skipped and
    // the error is logged.
    await Promise.all(
      cookies.map(({ name, secure, domain, path }) =>
        session.cookies.remove(`${secure ? 'https' : 'http'}://${domain}${path}`, name),
      ),
    );
    logger.info('Meeting cookies were successfully removed');
  } catch (error) {
    logger.error('Failed to clear a meeting user cookies.', error);
  }
}
