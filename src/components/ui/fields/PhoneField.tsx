import { Input, type InputProps } from './Input';

/** Takes a mobile number. */
export const PhoneField = (props: InputProps) => (
  <Input icon="phone-portrait-outline" inputMode="tel" autoComplete="tel" {...props} />
);
