/** Ends a subscription or a registration. It can be called twice without an error. */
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
