import { isEmptyObject, isPlainObject, mapValues } from 'es-toolkit';
import { reaction } from 'mobx';
import { useLayoutEffect, useReducer } from 'react';
import { ClientEntitlementsService, type ComponentPermissions } from '../entitlements/entitlements';
import { logAndSwallow } from '../errors/errors';
import { inject } from '../injector/injector';
import { usePlace } from '../place/place';
import { withShownValues } from './own-values';

export { deriveRecord, hasHidden, hasSame, isHidden, pickWithHidden, withEntered, withHiddenValues, withShownValues } from './own-values';

export interface Right extends ComponentPermissions {
  /** All of it, or a part. What nobody may know of need not be called masked. */
  isMasked: boolean;
  /** It may be changed. */
  isEnabled: boolean;
}

export const isMasked = ({ visible, masked, partialMask }: ComponentPermissions): boolean => !visible || masked || partialMask;

/** Of a number, at least its end. */
export const canSeeLastDigits = ({ visible, masked, partialMask }: ComponentPermissions): boolean => visible && (partialMask || !masked);

/** A text with numbers such as those of accounts, of which somebody may see all, the last four digits, or none: nor while that isn’t known. */
export const maskNumbers = (text: string, access: ComponentPermissions | undefined): string =>
  access && !isMasked(access) ? text : text.replaceAll(/(?:[•*][•* -]*)?\d(?:[ -]?\d){3,}/g, (number) => endOf(number, access));
const endOf = (number: string, access: ComponentPermissions | undefined) =>
  access?.visible && access.partialMask ? maskedToLastDigits(number, '•') : '••••••';
/** The last four digits of a number, with a mark in place of each other one. */
export const maskedToLastDigits = (number: string, mark = '*'): string => number.replaceAll(/\d(?=(\D*\d){4})/g, mark);

/** What rights are given for, by the codes that the entitlements know. Of several codes the strictest counts. */
type Codes<Name extends string> = Readonly<Record<Name, string | readonly string[]>>;
/** Those that several areas ask for. What only one asks for stands in a table of its own there. */
export const rightCodes = {
  pay: 'V1_PAYRATE_SALARY_AMOUNTS',
  workerAccounts: 'V1_WORKER_BANK_ACCOUNT_NUMBERS',
  companyAccounts: 'V1_COMPANY_BANK_ACCOUNT_NUMBERS',
  notes: 'PAYROLL_WORKER_NOTES',
  talks: 'V1_CONVERSATIONS',
} as const satisfies Codes<string>;
export type Rights<Name extends string> = Readonly<Record<Name, Right>>;

/**
 * What the user may see and change of a company, once that is known. It rejects when it cannot be had, and tries again the next time.
 *
 *     const { pay } = await rightsOf(caid, rightCodes);
 *     if (pay.isMasked) …
 */
export async function rightsOf<Name extends string>(caid: string, table: Codes<Name>): Promise<Rights<Name>> {
  await inject(ClientEntitlementsService).askForEntitlements();
  return rightsNow(caid, table);
}

/** The same for what can be shown without them, too: where they can’t be had, everything is closed. */
export const rightsOrNone = <Name extends string>(caid: string, table: Codes<Name>): Promise<Rights<Name>> =>
  rightsOf(caid, table).catch((error) => {
    logAndSwallow('What the user may not see for certain stays closed.')(error);
    return rightsNow(caid, table);
  });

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

type RecordIn<Answer> = NonNullable<Answer> extends readonly (infer One)[] ? RecordIn<One> : NonNullable<Answer>;
type Guard<Value, Whole, Name extends string> =
  | Name
  | readonly Name[]
  | ((value: NonNullable<Value>, rights: Rights<Name>, record: Whole) => unknown)
  | (RecordIn<Value> extends object ? Guards<Value, Name> : never);
/** Which right, or rights, guard which member of an answer, at any depth; a list is guarded like its records. Or what is seen of a value. */
export type Guards<Answer, Name extends string> = {
  readonly [Member in keyof RecordIn<Answer>]?: Guard<RecordIn<Answer>[Member], RecordIn<Answer>, Name>;
};

/**
 * An answer as the user may see it: null stands where a right hides something, whoever has taken it out. Call it where the answer is read.
 * No screen gets the rest, and what goes back to a service has it again.
 *
 *     asSeen(await rightsOf(caid, codes), { netPayAmount: 'pay', earnings: { amount: 'pay' } }, check)
 */
export function asSeen<Name extends string, T>(rights: Rights<Name>, guards: Guards<T, Name>, answer: T): T {
  return seen(rights, guards, answer) as T;
}

type Calls<Service> = {
  readonly [Call in keyof Service]: Service[Call] extends (...given: any[]) => Promise<infer Answer> ? Answer : never;
};
/**
 * A service whose answers come as the user may see them: which rights count for a call, its parameters say.
 *
 *     export const payrollService = guarded(restService(…), ({ caid }) => rightsOf(caid, codes), { checks: { netPayAmount: 'pay' } });
 */
export function guarded<Service extends object, Name extends string>(
  service: Service,
  rightsTo: (params: any) => Promise<Rights<Name>>,
  guards: { readonly [Call in keyof Service]?: Guards<Calls<Service>[Call], Name> },
): Service {
  const calls = service as Record<string, (...given: unknown[]) => Promise<unknown>>;
  const guardedCalls = mapValues(guards as Record<string, AnyGuards>, (ofAnswer, name) => async (...given: unknown[]) => {
    const answer = await calls[name]!(...given);
    return asSeen(await rightsTo(given[0]), ofAnswer, answer);
  });
  return { ...service, ...guardedCalls };
}

type AnyGuards = Readonly<Record<string, Guard<any, any, string> | undefined>>;

/** Where nothing is hidden, the same record. */
function seen(rights: Rights<string>, guards: AnyGuards, answer: unknown): unknown {
  if (Array.isArray(answer)) {
    const all = answer.map((one) => seen(rights, guards, one));
    return all.every((one, at) => one === answer[at]) ? answer : all;
  }
  if (!isPlainObject(answer)) return answer;
  let record = answer;
  const shown: Record<string, unknown> = {};
  for (const [name, guard] of Object.entries(guards)) {
    const value = answer[name];
    if (value === undefined || !guard) continue;
    if (typeof guard === 'string' || Array.isArray(guard)) {
      if ([guard].flat().some((one) => rights[one]!.isMasked)) shown[name] = null;
    } else if (typeof guard !== 'function') {
      const part = seen(rights, guard as AnyGuards, value);
      if (part !== value) record = { ...record, [name]: part };
    } else if (value !== null) {
      const part = guard(value, rights, answer);
      if (part !== value) shown[name] = part;
    }
  }
  return isEmptyObject(shown) ? record : withShownValues(record, shown);
}
