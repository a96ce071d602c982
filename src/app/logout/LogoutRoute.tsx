import { useEffect } from 'react';
import { catchInternalError } from '../../core/errors';
import { logout } from './logout';

const DELAY = 100;

/** The address "/logout" signs out; who leaves it at once stays. */
export function Logout() {
  useEffect(() => {
    const timer = setTimeout(() => void logout().catch(catchInternalError('Logout')), DELAY);
    return () => clearTimeout(timer);
  }, []);
  return null;
}
