import { Input } from './Input';

interface PinFieldProps {
  value: string;
  onChange: (pin: string) => void;
  /** Stands in the empty field and names it. */
  placeholder: string;
  error?: string;
}

/** Takes up to six digits and hides them. */
export function PinField({ value, onChange, placeholder, error }: PinFieldProps) {
  return (
    <Input
      icon="key-outline"
      placeholder={placeholder}
      value={value}
      onChangeText={(text) => onChange(text.replace(/\D/g, '').slice(0, 6))}
      error={error}
      secureTextEntry
      inputMode="numeric"
      autoComplete="off"
    />
  );
}
