import { QelIcon } from '@vandrel/framework/kit/icon';
import type { CurrentPayrollCardVariant } from './wording';

interface Look {
  /** The color of the graphic behind the icon, and of the front wave at the bottom. */
  main: string;
  /** The color of the back wave at the bottom. */
  light: string;
  icon: { fill: string; name: string };
}

const blue = '#0369B1';
const slate = '#58799E';
const green = '#2C8F6A';
const red = '#C12C20';
const looks: Readonly<Record<CurrentPayrollCardVariant, Look>> = {
  Monitor: {
    main: '#ECF2F9',
    light: '#F9FBFD',
    icon: { fill: slate, name: 'notification-info' },
  },
  Action: {
    main: '#ABD9FF',
    light: '#EDF7FF',
    icon: { fill: blue, name: 'data-money-usdollar' },
  },
  Submitted: {
    main: '#C9DFF5',
    light: '#EDF7FE',
    icon: { fill: blue, name: 'control-checkmark' },
  },
  Processed: {
    main: '#ADDFB3',
    light: '#E7FCDE',
    icon: { fill: green, name: 'control-checkmark' },
  },
  Danger: {
    main: '#F9C3BF',
    light: '#FDF5F4',
    icon: { fill: red, name: 'notification-alert' },
  },
};

interface Props {
  variant: CurrentPayrollCardVariant;
}

export const HeaderGraphic = ({ variant }: Props) => (
  <div className="payroll-card-header-graphic">
    <svg
      viewBox="0 0 185 126"
      preserveAspectRatio="none"
      fill={looks[variant].main}
      aria-hidden="true"
    >
      <path d="M0 0h185v126c-22-8-31-31-58-41C95 73 73 84 46 63 22 45 24 18 0 0Z" />
    </svg>
    <span style={{ background: looks[variant].icon.fill }}>
      <QelIcon name={looks[variant].icon.name} />
    </span>
  </div>
);

/** The waves at the bottom of the card. A payroll that waits for a wire transfer has none. */
export function BottomGraphic({ variant, testId }: Props & { testId: string }) {
  const { light, main } = looks[variant];
  return (
    <svg
      className="payroll-card-bottom-graphic"
      viewBox="0 0 233 45"
      data-testid={`${testId}.bottomGraphic.${variant.toLowerCase()}`}
      data-hover={variant !== 'Monitor' || undefined}
      aria-hidden="true"
    >
      <path fill={light} d="M0 45C38 45 52 8 96 8c40 0 58 21 92 13 19-4 31-14 45-21v45H0Z" />
      <path fill={main} d="M62 45c32 0 45-21 80-21 32 0 48 10 91-9v30H62Z" />
    </svg>
  );
}
