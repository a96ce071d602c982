import { sendEmailVerification, type User } from 'firebase/auth';
import { getKeptInvitationUrl } from '../../core/invitation';

/** Who was invited finds the invitation behind the mail's link too, whatever window that opens. */
export const sendVerificationMail = async (user: User) => {
  const url = await getKeptInvitationUrl();
  await sendEmailVerification(user, url ? { url } : undefined);
};
