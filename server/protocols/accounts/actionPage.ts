import { escapeHtml, htmlPage, sendPage } from '../html';
import { type Handler, readBody } from '../http';
import type { Body } from './desk';
import { AccountError } from './refuse';

type CallAccounts = (name: string, body: Body) => Promise<object>;

const FAULTS: Record<string, string> = {
  INVALID_OOB_CODE: 'This link has been used already, or is not complete.',
  EXPIRED_OOB_CODE: 'This link has run out. Ask for a new one in the app.',
  USER_NOT_FOUND: 'This account no longer exists.',
  USER_DISABLED: 'This account is disabled.',
  EMAIL_EXISTS: 'Another account uses this address.',
  MISSING_PASSWORD: 'Choose a password.',
  WEAK_PASSWORD: 'The password needs at least 6 characters.',
};

const PASSWORD_FORM = `<article><form method="post">
<label>New password <input name="newPassword" type="password" minlength="6" required autofocus autocomplete="new-password"></label>
<button>Save</button>
</form></article>`;

/** Where the links of verification and reset mails lead. */
export const createActionPage =
  (call: CallAccounts): Handler =>
  async (request, response, url) => {
    const oobCode = url.searchParams.get('oobCode') ?? '';
    const isReset = url.searchParams.get('mode') === 'resetPassword';
    const form = request.method === 'POST' ? await readBody(request, 16 * 1024) : undefined;
    const newPassword = new URLSearchParams(form).get('newPassword') ?? '';

    const act = async (): Promise<[title: string, body: string]> => {
      if (!isReset) {
        await call('accounts:update', { oobCode });
        return ['Your e-mail address is verified', back(url.searchParams.get('continueUrl'))];
      }
      await call('accounts:resetPassword', form === undefined ? { oobCode } : { oobCode, newPassword });
      return form === undefined
        ? ['Choose a new password', PASSWORD_FORM]
        : ['Your password is changed', back(url.searchParams.get('continueUrl'))];
    };

    let status = 200;
    let page: [string, string];
    try {
      page = await act();
    } catch (error) {
      if (!(error instanceof AccountError)) throw error;
      status = 400;
      const code = error.message.split(' : ')[0] ?? '';
      const canRetry = isReset && /PASSWORD/.test(code);
      page = [
        'This did not work',
        `<article><p role="alert">${FAULTS[code] ?? escapeHtml(code)}</p></article>${canRetry ? PASSWORD_FORM : ''}`,
      ];
    }
    sendPage(response, htmlPage(...page), status);
  };

const back = (address: string | null) =>
  address && /^https?:\/\//.test(address)
    ? `<article><p><a href="${escapeHtml(address)}">Go on in the app</a></p></article>`
    : '<article><p>Go on in the app: the page that you came from is waiting for you.</p></article>';
