import { mapValues } from 'es-toolkit';
import { reaction } from 'mobx';
import { useLayoutEffect, useReducer } from 'react';
import { ClientEntitlementsService, type ComponentPermissions } from '../entitlements/entitlements';
import { logAndSwallow } from '../errors/errors';
import { inject } from '../injector/injector';
import { usePlace } from '../place/place';

export interface Right extends ComponentPermissions {
  /** All of it, or a part. What nobody may know of need not be called masked. */
  isMasked: boolean;
  /** It may be changed. */
  isEnabled: boolean;
}

export const isMasked = ({ visible, masked, partialMask }: ComponentPermissions): boolean => !visible || masked || partialMask;

/** A text with numbers such as those of accounts, of which somebody may see all, the last four digits, or none: nor while that isn’t known. */
export const numbersSeen = (text: string, access: ComponentPermissions | undefined): string =>
  access && !isMasked(access) ? text : text.replaceAll(/(?:[•*][•* -]*)?\d(?:[ -]?\d){3,}/g, (number) => endOf(number, access));
const endOf = (number: string, access: ComponentPermissions | undefined) =>
  access?.visible && access.partialMask ? number.replaceAll(/\d(?=(\D*\d){4})/g, '•') : '••••••';

/** What rights are given for, by the codes that the entitlements know: one table for each area. Of several codes the strictest counts. */
type Codes<Name extends string> = Readonly<Record<Name, string | readonly string[]>>;
export type Rights<Name extends string> = Readonly<Record<Name, Right>>;

/**
 * What the user may see and change of a company, once that is known. It rejects when it cannot be had, and tries again the next time.
 *
 *     const { pay } = await rightsOf(caid, { pay: 'V1_PAYRATE_SALARY_AMOUNTS' });
 *     if (pay.isMasked) …
 */
export async function rightsOf<Name extends string>(caid: string, table: Codes<Name>): Promise<Rights<Name>> {
  await inject(ClientEntitlementsService).askForEntitlements();
  return rightsNow(caid, table);
}

/** The same for a view, in the company that it stands in. Until it is known, everything is closed. */
export function useRights<Name extends string>(table: Codes<Name>): Rights<Name> {
  const caid = usePlace().company?.caid ?? '';
  const [, redraw] = useReducer((times: number) => times + 1, 0);
  useLayoutEffect(() => {
    const entitlements = inject(ClientEntitlementsService);
    entitlements.askForEntitlements().catch(logAndSwallow('What the user may not see for certain stays closed.'));
    return reaction(() => rightsNow(caid, table), redraw);
  }, [caid]);
  return rightsNow(caid, table);
}

function rightsNow<Name extends string>(caid: string, table: Codes<Name>): Rights<Name> {
  const security = inject(ClientEntitlementsService).getFormSecurity(caid);
  return mapValues(table, (codes) => {
    const permissions = security.getCompPerms(codes);
    const { enabled, enableFull } = permissions;
    return { ...permissions, isMasked: isMasked(permissions), isEnabled: enabled || enableFull };
  });
}
