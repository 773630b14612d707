import './brand.css';

export const brandName = import.meta.env.VITE_BRAND ?? 'Portal';

export function Brand() {
  return (
    <span className="brand">
      <svg viewBox="0 0 32 32" aria-hidden="true">
        <rect width="32" height="32" rx="8" />
        <path d="M10 10l6 13 6-13" />
      </svg>
      {brandName}
    </span>
  );
}
