/** Ends a subscription or registration: callable, and safe to call twice. */
export interface Remover {
  (): void;
  unregister(): void;
}

export function remover(end: () => void): Remover {
  let open = true;
  const remove = () => {
    if (!open) return;
    open = false;
    end();
  };
  return Object.assign(remove, { unregister: remove });
}
