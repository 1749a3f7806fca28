import { type PropsWithChildren, useEffect } from 'react';
import { Navigate, useSearchParams } from 'react-router';
import { authenticationActions, selectIsPhoneRegistered, useAppDispatch, useAppSelector } from '../../state';
import { useOnce } from './use-once';

export function SsoLanding({ children }: PropsWithChildren) {
  const [query] = useSearchParams();
  const isRegistered = useAppSelector(selectIsPhoneRegistered);
  const dispatch = useAppDispatch();
  useOnce(() => {
    const [code, podId] = [query.get('code') ?? '', query.get('podId') ?? ''];
    dispatch(authenticationActions.setSsoAuthenticationRequested({ code, podId }));
  });
  return isRegistered ? <Navigate to="/" replace /> : children;
}

/** Only notes the code: the session is created when the agent registers a phone. */
export function UCodeLanding({ setIsAuthenticated, children }: PropsWithChildren<{ setIsAuthenticated(): void }>) {
  const [query] = useSearchParams();
  const isRegistered = useAppSelector(selectIsPhoneRegistered);
  const dispatch = useAppDispatch();
  useOnce(() => {
    const [uCode, podId] = [query.get('uCode') ?? '', query.get('podId') ?? '0'];
    dispatch(authenticationActions.setUCodeAuthenticationRequested({ uCode, podId }));
  });
  useEffect(() => {
    if (isRegistered) setIsAuthenticated();
  }, [isRegistered, setIsAuthenticated]);
  return children;
}
