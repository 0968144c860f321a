import { useMutation } from '@tanstack/react-query';

import { RequestError } from '@/lib/http';
import { showChange, useFocusQuery } from '@/lib/query';
import { refresh, useAuth } from '@/lib/session';

import * as client from './client';
import type { AccountSecurityStatus } from './client';

const statusKey = ['account-security'];

export const useAccountStatus = () =>
  useFocusQuery({ queryKey: statusKey, queryFn: client.fetchAccountStatus });

export const useSaveNickname = () => useMutation({ mutationFn: client.saveNickname, onSuccess: refresh });

export const useChangePassword = () =>
  useMutation({
    mutationFn: (change: { old: string; next: string }) => client.changePassword(change.old, change.next),
  });

export const useChangePhone = () =>
  useMutation({
    mutationFn: (next: { phone: string; code: string }) => client.changePhone(next.phone, next.code),
    onSuccess: (_, { phone }) => {
      showStatus({ phone });
      void refresh();
    },
  });

export const useUnbindWeChat = () =>
  useMutation({
    mutationFn: client.unbindWeChat,
    onSuccess: () => showStatus({ has_wechat: false }),
  });

/** Ends signed out once the server has deleted the account. */
export function useDeleteAccount() {
  const { logout } = useAuth();
  return useMutation({
    mutationFn: async (proof: Parameters<typeof client.deleteAccount>[0]) => {
      await client.deleteAccount(proof);
      // Also where the session ended first: nothing of theirs stays on the device.
      await logout();
    },
    onError: async (error) => {
      // Without an answer, the account may be gone all the same.
      if (error instanceof RequestError && error.status === 0) await refresh();
    },
  });
}

const showStatus = (changes: Partial<AccountSecurityStatus>) =>
  showChange<AccountSecurityStatus>(statusKey, (status) => ({ ...status, ...changes }));
