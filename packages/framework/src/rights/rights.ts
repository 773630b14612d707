import { isEmptyObject, isPlainObject, mapValues } from 'es-toolkit';
import { reaction } from 'mobx';
import { useLayoutEffect, useReducer } from 'react';
import { ClientEntitlementsService, type ComponentPermissions } from '../entitlements/entitlements';
import { logAndSwallow } from '../errors/errors';
import { inject } from '../injector/injector';
import { usePlace } from '../place/place';
import { withShownValues } from './own-values';

export {
  deriveRecord,
  hasHidden,
  hasSame,
  isHidden,
  pickWithHidden,
  withEntered,
  withHiddenValues,
  withShownValues,
} from './own-values';

export interface Right extends ComponentPermissions {
  /** True if the user can't see the whole value. Also true if the user can't see it at all. */
  isMasked: boolean;
  /** True if the user can change it. */
  isEnabled: boolean;
}

export const isMasked = ({ visible, masked, partialMask }: ComponentPermissions): boolean =>
  !visible || masked || partialMask;

export const canSeeLastDigits = ({ visible, masked, partialMask }: ComponentPermissions): boolean =>
  visible && (partialMask || !masked);

/**
 * Masks the numbers in a text, such as account numbers. Depending on `access`, the user sees the
 * whole numbers, the last four digits or none. As long as `access` is unknown, all digits are
 * masked.
 */
export const maskNumbers = (text: string, access: ComponentPermissions | undefined): string =>
  access && !isMasked(access)
    ? text
    : text.replaceAll(/(?:[•*][•* -]*)?\d(?:[ -]?\d){3,}/g, (number) => endOf(number, access));
const endOf = (number: string, access: ComponentPermissions | undefined) =>
  access?.visible && access.partialMask ? maskedToLastDigits(number, '•') : '••••••';
/** Replaces all digits except the last four with `mark`. */
export const maskedToLastDigits = (number: string, mark = '*'): string =>
  number.replaceAll(/\d(?=(\D*\d){4})/g, mark);

/**
 * The codes of the rights that the portal checks. If a right has several codes, the strictest one
 * counts.
 */
type Codes<Name extends string> = Readonly<Record<Name, string | readonly string[]>>;
/**
 * The rights that several areas of the portal use. A right for a single area belongs in a table
 * there.
 */
export const rightCodes = {
  pay: 'V1_PAYRATE_SALARY_AMOUNTS',
  workerAccounts: 'V1_WORKER_BANK_ACCOUNT_NUMBERS',
  companyAccounts: 'V1_COMPANY_BANK_ACCOUNT_NUMBERS',
  notes: 'PAYROLL_WORKER_NOTES',
  talks: 'V1_CONVERSATIONS',
} as const satisfies Codes<string>;
export type Rights<Name extends string> = Readonly<Record<Name, Right>>;

/**
 * Loads what the user may see and change in a company. Rejects if that can't be loaded; the next
 * call then tries again.
 *
 *     const { pay } = await loadRights(caid, rightCodes);
 *     if (pay.isMasked) …
 */
export async function loadRights<Name extends string>(
  caid: string,
  table: Codes<Name>,
): Promise<Rights<Name>> {
  await inject(ClientEntitlementsService).askForEntitlements();
  return rightsNow(caid, table);
}

/**
 * Like `loadRights`, for data that can also be shown without these rights. If they can't be loaded,
 * everything is hidden.
 */
export const rightsOrNone = <Name extends string>(
  caid: string,
  table: Codes<Name>,
): Promise<Rights<Name>> =>
  loadRights(caid, table).catch((error) => {
    logAndSwallow('What the user may not see for certain stays closed.')(error);
    return rightsNow(caid, table);
  });

/**
 * The same for a component, for the company of its screen. Until the rights are loaded, everything
 * is hidden.
 */
export function useRights<Name extends string>(table: Codes<Name>): Rights<Name> {
  const caid = usePlace().company?.caid ?? '';
  const [, redraw] = useReducer((times: number) => times + 1, 0);
  useLayoutEffect(() => {
    const entitlements = inject(ClientEntitlementsService);
    entitlements
      .askForEntitlements()
      .catch(logAndSwallow('What the user may not see for certain stays closed.'));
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

type RecordIn<Answer> =
  NonNullable<Answer> extends readonly (infer One)[] ? RecordIn<One> : NonNullable<Answer>;
type Guard<Value, Whole, Name extends string> =
  | Name
  | readonly Name[]
  | ((value: NonNullable<Value>, rights: Rights<Name>, record: Whole) => unknown)
  | (RecordIn<Value> extends object ? Guards<Value, Name> : never);
/**
 * The rights that are needed to see the properties of a response, also in nested objects. For a
 * list, they apply to each item. A function can instead return the part of a value that the user
 * may see.
 */
export type Guards<Answer, Name extends string> = {
  readonly [Member in keyof RecordIn<Answer>]?: Guard<
    RecordIn<Answer>[Member],
    RecordIn<Answer>,
    Name
  >;
};

/**
 * Returns a response without the values that the user may not see. They are null instead, whether
 * the service or this function has removed them. Call it where the response is read, so that no
 * screen gets the hidden values. When the record is sent back to the service, it contains them
 * again.
 *
 *     asSeen(await loadRights(caid, codes), { netPayAmount: 'pay', earnings: { amount: 'pay' } }, check)
 */
export function asSeen<Name extends string, T>(
  rights: Rights<Name>,
  guards: Guards<T, Name>,
  answer: T,
): T {
  return visiblePartOf(rights, guards, answer) as T;
}

type Calls<Service> = {
  readonly [Call in keyof Service]: Service[Call] extends (...given: any[]) => Promise<infer Answer>
    ? Answer
    : never;
};
/**
 * Returns a service whose responses contain only what the user may see. The second argument gets
 * the parameters of a call, and returns the rights that apply to it.
 *
 *     export const payrollService = guarded(restService(…), ({ caid }) => loadRights(caid, codes), { checks: { netPayAmount: 'pay' } });
 */
export function guarded<Service extends object, Name extends string>(
  service: Service,
  rightsTo: (params: any) => Promise<Rights<Name>>,
  guards: { readonly [Call in keyof Service]?: Guards<Calls<Service>[Call], Name> },
): Service {
  const calls = service as Record<string, (...given: unknown[]) => Promise<unknown>>;
  const guardedCalls = mapValues(
    guards as Record<string, AnyGuards>,
    (ofAnswer, name) =>
      async (...given: unknown[]) => {
        const answer = await calls[name]!(...given);
        return asSeen(await rightsTo(given[0]), ofAnswer, answer);
      },
  );
  return { ...service, ...guardedCalls };
}

type AnyGuards = Readonly<Record<string, Guard<any, any, string> | undefined>>;

/** Returns the same object if nothing is hidden. */
function visiblePartOf(rights: Rights<string>, guards: AnyGuards, answer: unknown): unknown {
  if (Array.isArray(answer)) {
    const all = answer.map((one) => visiblePartOf(rights, guards, one));
    return all.every((one, index) => one === answer[index]) ? answer : all;
  }
  if (!isPlainObject(answer)) return answer;
  let record = answer;
  const shownValues: Record<string, unknown> = {};
  for (const [name, guard] of Object.entries(guards)) {
    const value = answer[name];
    if (value === undefined || !guard) continue;
    if (typeof guard === 'string' || Array.isArray(guard)) {
      if ([guard].flat().some((one) => rights[one]!.isMasked)) shownValues[name] = null;
    } else if (typeof guard !== 'function') {
      const part = visiblePartOf(rights, guard as AnyGuards, value);
      if (part !== value) record = { ...record, [name]: part };
    } else if (value !== null) {
      const part = guard(value, rights, answer);
      if (part !== value) shownValues[name] = part;
    }
  }
  return isEmptyObject(shownValues) ? record : withShownValues(record, shownValues);
}
