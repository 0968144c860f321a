/** Six digits read more easily in two groups. */
export function formatClassCode(code: string): string {
  return code.trim().replace(/^(\d{3})(\d{3})$/, '$1 $2');
}

/** Only who made the class may give it another code. */
export const canResetClassCode = ({ role }: { role: string }): boolean => role.trim() === 'creator';
