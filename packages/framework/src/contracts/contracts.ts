import { isNotNil, isPlainObject, mapValues, pickBy } from 'es-toolkit';
import { createAtom, type IAtom, _isComputingDerivation as isObserving, transaction } from 'mobx';
import { CalendarDate } from '../calendar-date/calendar-date';

export interface ContractAttribute {
  name: string;
  value: any;
  changed: boolean;
  nil?: boolean;
  partialMaskType: number;
  _vndlMeta?: unknown;
}

// An attribute gets its MobX atom when a view first reads it, because most fields are never shown.
// Atoms are kept outside the attributes, so that a deep copy gets its own.
const atoms = new WeakMap<Attribute, IAtom>();

class Attribute implements ContractAttribute {
  partialMaskType = 0;
  private currentValue: unknown;
  private wasChanged = false;
  private wasEmptied?: boolean;

  constructor(public name: string) {}

  get value(): any {
    observe(this);
    return this.currentValue;
  }
  set value(value: any) {
    this.currentValue = value;
    atoms.get(this)?.reportChanged();
  }
  get changed(): boolean {
    observe(this);
    return this.wasChanged;
  }
  set changed(changed: boolean) {
    this.wasChanged = changed;
    atoms.get(this)?.reportChanged();
  }
  get nil(): boolean | undefined {
    observe(this);
    return this.wasEmptied;
  }
  set nil(nil: boolean | undefined) {
    this.wasEmptied = nil;
    atoms.get(this)?.reportChanged();
  }
  toJSON() {
    return wireForm(this);
  }
}

function observe(attribute: Attribute) {
  if (!isObserving()) return;
  const atom = atoms.get(attribute) ?? createAtom(attribute.name);
  atoms.set(attribute, atom);
  atom.reportObserved();
}

const wireForm = ({ name, value, changed }: ContractAttribute) => ({
  name,
  value: value ?? null,
  changed,
});

/**
 * A record in the format of the older services: its server class (`ns`) and a list of attributes.
 * Each attribute can also be read and written as a field of the record. Views that read a field
 * update when it changes.
 */
export class BaseDTO {
  static readonly fields: readonly string[] = [];
  ns = '';
  _vndlMeta: { smartChange: boolean; ignoreChanges: boolean } = {
    smartChange: false,
    ignoreChanges: false,
  };
  attrs: ContractAttribute[] = [];

  makeEmptyAttribute(name: string): ContractAttribute {
    return new Attribute(name);
  }
  getAttribute(name: string): ContractAttribute | undefined {
    return this.attrs.find((attribute) => attribute.name === name);
  }
  /** Returns whether the server hides this field from the user. */
  isAttributeMasked(name: string): boolean {
    return Boolean(this.getAttribute(name)?.partialMaskType);
  }
  /**
   * Marks all fields as unchanged. Contracts inside the fields keep their marks, because other
   * records may share them.
   */
  markClean(): void {
    for (const attribute of this.attrs) attribute.changed = false;
  }
  /** Returns what is sent to the server. Fields that never had a value are left out. */
  toJSON() {
    if (this.attrs.length === 0) return { ns: this.ns };
    return {
      ns: this.ns,
      attrs: this.attrs
        .filter(({ value, changed }) => value !== undefined || changed)
        .map(wireForm),
    };
  }
}

export type ContractClass<F> = new (...values: any[]) => BaseDTO & F;

const classes = new Map<string, typeof BaseDTO>();

/**
 * Creates the class for a server class and registers it with the decoder. The constructor takes the
 * class's own fields in order.
 */
export function contract<F, P = object>(
  ns: string,
  parent: ContractClass<P>,
  fields: readonly (keyof F & string)[],
): ContractClass<F & P> {
  const Parent = parent as unknown as typeof BaseDTO;
  class Contract extends Parent {
    static override readonly fields = [...Parent.fields, ...fields];
    constructor(...values: unknown[]) {
      super();
      if (!this._vndlMeta) throw new Error('_vndlMeta not initialized by parent');
      this.ns = ns;
      this._vndlMeta.smartChange = false;
      fields.forEach((name, index) => {
        const attribute = this.makeEmptyAttribute(name);
        attribute.value = values[index];
        this.attrs.push(attribute);
      });
    }
  }
  // Inherited fields are defined here too, so that `for … in` lists them before the class's own
  // fields.
  Contract.fields.forEach((name, index) => {
    addField(Contract, name, index);
  });
  classes.set(ns, Contract);
  return Contract as unknown as ContractClass<F & P>;
}

function addField(type: typeof BaseDTO, name: string, index: number) {
  Object.defineProperty(type.prototype, name, {
    enumerable: true,
    configurable: true,
    get(this: BaseDTO) {
      return attributeOf(this, name, index).value;
    },
    set(this: BaseDTO, value: unknown) {
      const attribute = attributeOf(this, name, index);
      if (attribute.value === value) return;
      transaction(() => {
        attribute.value = value;
        if (this._vndlMeta?.ignoreChanges) return;
        attribute.changed = true;
        attribute.nil = value === null;
      });
    },
  });
}

/**
 * Returns an attribute, which is normally at `index`. If the server left it out, it is created, so
 * that views can observe it.
 */
function attributeOf(dto: BaseDTO, name: string, index: number): ContractAttribute {
  const likely = dto.attrs[index];
  if (likely?.name === name) return likely;
  const known = dto.getAttribute(name);
  if (known) return known;
  const made = dto.makeEmptyAttribute(name);
  dto.attrs.push(made);
  return made;
}

/**
 * Converts the records of a response to contracts, at any depth. A server class without a contract
 * gets a generic one. Attributes that the contract doesn't declare are kept, and can be read as
 * fields. `absent` replaces missing values.
 */
export function decode<T = any>(data: unknown, absent?: null): T;
export function decode(data: any, absent?: null): unknown {
  if (Array.isArray(data)) return data.map((item) => decode(item, absent));
  if (typeof data !== 'object' || data === null) return data;
  if (data.ns === CalendarDate.ns) return new CalendarDate(data.year, data.month, data.date);
  const type = typeof data.ns === 'string' && classFor(data);
  if (type) return fill(type, data, absent);
  return Object.fromEntries(
    Object.entries(data).map(([name, value]) => [name, decode(value, absent)]),
  );
}

function classFor(data: { ns: string; attrs?: unknown }): typeof BaseDTO | undefined {
  const known = classes.get(data.ns);
  // Other records can have an `ns` too, such as `{ns, id}`.
  if (!Array.isArray(data.attrs)) return Object.keys(data).length === 1 ? known : undefined;
  if (known) return known;
  return contract(data.ns, BaseDTO, []) as unknown as typeof BaseDTO;
}

function fill(
  type: typeof BaseDTO,
  data: { attrs?: Partial<ContractAttribute>[] },
  absent?: null,
): BaseDTO {
  const dto = new type();
  data.attrs?.forEach(({ name, value, partialMaskType }, index) => {
    if (typeof name !== 'string') return;
    const attribute = attributeOf(dto, name, index);
    attribute.value = decode(value, absent);
    if (partialMaskType) attribute.partialMaskType = partialMaskType;
    // An attribute in the response must not hide a member of the contract itself, such as `attrs`.
    if (!(name in dto)) addField(type, name, index);
  });
  if (absent === null) for (const attribute of dto.attrs) attribute.value ??= null;
  return dto;
}

/**
 * Returns a response with plain records in place of contracts. Missing and hidden values are left
 * out.
 */
export function withoutContracts<T = any>(data: unknown): T;
export function withoutContracts(data: any): unknown {
  // This returns early for plain values, because lists of thousands of people consist mostly of
  // them.
  if (typeof data !== 'object') return data;
  if (Array.isArray(data)) return data.filter(isNotNil).map((one) => withoutContracts(one));
  if (data instanceof CalendarDate || data?.ns === CalendarDate.ns)
    return new CalendarDate(data.year, data.month, data.date);
  const one = asRecord(data);
  if (!one) return data;
  const found: Record<string, unknown> = {};
  for (const name of Object.keys(one))
    if (isNotNil(one[name])) found[name] = withoutContracts(one[name]);
  return found;
}

/** The key under which a plain record keeps the contract that it was made from. */
export const sourceContract = Symbol('contract');

/**
 * Returns a response with plain records in place of contracts, and with dates as strings. These
 * records can be sent back to the service, see `sourceContract`.
 */
export function plain<T = any>(data: unknown): T;
export function plain(data: any): unknown {
  if (Array.isArray(data)) return data.filter(isNotNil).map((one) => plain(one));
  if (data?.ns === CalendarDate.ns) return new CalendarDate(data.year, data.month, data.date).day;
  const one = asRecord(data);
  if (!one) return data;
  const known = mapValues(pickBy(one, isNotNil), (value) => plain(value));
  return isContract(data) ? { ...known, [sourceContract]: data } : known;
}

/**
 * Returns the members of a record without those hidden from the user. Returns undefined if `data`
 * isn't a record.
 */
export function asRecord(data: any): Record<string, unknown> | undefined {
  if (data instanceof CalendarDate || !(data instanceof BaseDTO || isPlainObject(data)))
    return undefined;
  if (!isContract(data)) return data;
  return Object.fromEntries(
    data.attrs.filter((one) => one && !one.partialMaskType).map(({ name, value }) => [name, value]),
  );
}

export interface SentContract {
  ns: string;
  attrs: { name: string; value?: unknown; partialMaskType?: number; changed?: boolean }[];
}
export const isContract = (data: any): data is SentContract =>
  typeof data.ns === 'string' && Array.isArray(data.attrs);
