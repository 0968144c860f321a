import { useMutation, useQueryClient } from '@tanstack/react-query';

import { RequestError } from '@/lib/http';
import { useFocusQuery } from '@/lib/query';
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

export function useChangePhone() {
  const update = useStatusUpdate();
  return useMutation({
    mutationFn: (next: { phone: string; code: string }) => client.changePhone(next.phone, next.code),
    onSuccess: (_, { phone }) => {
      update({ phone });
      void refresh();
    },
  });
}

export function useUnbindWeChat() {
  const update = useStatusUpdate();
  return useMutation({
    mutationFn: client.unbindWeChat,
    onSuccess: () => update({ has_wechat: false }),
  });
}

/** Ends signed out once the server has deleted the account. */
export function useDeleteAccount() {
  const { logout } = useAuth();
  return useMutation({
    mutationFn: client.deleteAccount,
    onSuccess: logout,
    onError: async (error) => {
      // Without an answer, the account may be gone all the same.
      if (error instanceof RequestError && error.status === 0) await refresh();
    },
  });
}

/** Shows a change at once on the screens below, which ask the server again when they come to the front. */
function useStatusUpdate() {
  const queries = useQueryClient();
  return (changes: Partial<AccountSecurityStatus>) =>
    queries.setQueryData<AccountSecurityStatus>(statusKey, (status) => status && { ...status, ...changes });
}
