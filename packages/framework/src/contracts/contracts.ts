import { isNotNil, isPlainObject, mapValues, pickBy } from 'es-toolkit';
import { createAtom, type IAtom, _isComputingDerivation as isObserving, transaction } from 'mobx';
import { CalendarDate } from '../calendar-date/calendar-date';

/** One field of a contract: its value, and what became of it since it was loaded. */
export interface ContractAttribute {
  name: string;
  value: any;
  changed: boolean;
  nil?: boolean;
  partialMaskType: number;
  _vndlMeta?: unknown;
}

// Most fields are never on the screen: an attribute gets its atom when a view first reads it. Atoms stand beside the attributes,
// not in them, so that a deep copy gets its own.
const atoms = new WeakMap<Attribute, IAtom>();

class Attribute implements ContractAttribute {
  partialMaskType = 0;
  private held: unknown;
  private wasChanged = false;
  private wasEmptied?: boolean;

  constructor(public name: string) {}

  get value(): any {
    observe(this);
    return this.held;
  }
  set value(value: any) {
    this.held = value;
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

const wireForm = ({ name, value, changed }: ContractAttribute) => ({ name, value: value ?? null, changed });

/**
 * A record as the remote services know it: its server class (`ns`) and a list of attributes, each of which also reads and
 * writes as a field of the record. A field gives back the very value that was stored, and views follow it.
 */
export class BaseDTO {
  static readonly fields: readonly string[] = [];
  ns = '';
  _vndlMeta: { smartChange: boolean; ignoreChanges: boolean } = { smartChange: false, ignoreChanges: false };
  attrs: ContractAttribute[] = [];

  makeEmptyAttribute(name: string): ContractAttribute {
    return new Attribute(name);
  }
  getAttribute(name: string): ContractAttribute | undefined {
    return this.attrs.find((attribute) => attribute.name === name);
  }
  /** True when the server hides this field from the user. */
  isAttributeMasked(name: string): boolean {
    return Boolean(this.getAttribute(name)?.partialMaskType);
  }
  /** Forgets what was changed. Contracts in its fields keep their own marks: some are shared with others. */
  markClean(): void {
    for (const attribute of this.attrs) attribute.changed = false;
  }
  /** What travels: no marks but `changed`, no working members, and no field that never had a value. */
  toJSON() {
    if (this.attrs.length === 0) return { ns: this.ns };
    return { ns: this.ns, attrs: this.attrs.filter(({ value, changed }) => value !== undefined || changed).map(wireForm) };
  }
}

export type ContractClass<F> = new (...values: any[]) => BaseDTO & F;

const classes = new Map<string, typeof BaseDTO>();

/** Makes the class of one server class, from a table row, and tells the decoder of it. Its constructor takes its own fields in order. */
export function contract<F, P = object>(ns: string, parent: ContractClass<P>, fields: readonly (keyof F & string)[]): ContractClass<F & P> {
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
  // The inherited ones too, so that `for … in` lists them before the own ones.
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

/** `index` is where the attribute should be. One that the server left out is made when asked for, so that a view can follow it. */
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
 * Turns a reply's records into contracts, at any depth. A server class that no contract names gets a general one; attributes
 * that a contract does not declare are kept, and read as fields too. `absent` stands for a value that the reply lacks.
 */
export function decode<T = any>(data: unknown, absent?: null): T;
export function decode(data: any, absent?: null): unknown {
  if (Array.isArray(data)) return data.map((item) => decode(item, absent));
  if (typeof data !== 'object' || data === null) return data;
  if (data.ns === CalendarDate.ns) return new CalendarDate(data.year, data.month, data.date);
  const type = typeof data.ns === 'string' && classFor(data);
  if (type) return fill(type, data, absent);
  return Object.fromEntries(Object.entries(data).map(([name, value]) => [name, decode(value, absent)]));
}

function classFor(data: { ns: string; attrs?: unknown }): typeof BaseDTO | undefined {
  const known = classes.get(data.ns);
  // Other records carry an `ns` too, such as {ns, id} for one of a type.
  if (!Array.isArray(data.attrs)) return Object.keys(data).length === 1 ? known : undefined;
  if (known) return known;
  return contract(data.ns, BaseDTO, []) as unknown as typeof BaseDTO;
}

function fill(type: typeof BaseDTO, data: { attrs?: Partial<ContractAttribute>[] }, absent?: null): BaseDTO {
  const dto = new type();
  data.attrs?.forEach(({ name, value, partialMaskType }, index) => {
    if (typeof name !== 'string') return;
    const attribute = attributeOf(dto, name, index);
    attribute.value = decode(value, absent);
    if (partialMaskType) attribute.partialMaskType = partialMaskType;
    // What a contract has of its own, such as `attrs`, is not to be hidden by a name in a reply.
    if (!(name in dto)) addField(type, name, index);
  });
  if (absent === null) for (const attribute of dto.attrs) attribute.value ??= null;
  return dto;
}

/** A reply without its contracts: their attributes are members, as of any other record. What there isn’t is left out, and so is what is hidden. */
export function withoutContracts<T = any>(data: unknown): T;
export function withoutContracts(data: any): unknown {
  // Most of what there is, of which thousands of people have a lot.
  if (typeof data !== 'object') return data;
  if (Array.isArray(data)) return data.filter(isNotNil).map((one) => withoutContracts(one));
  if (data instanceof CalendarDate || data?.ns === CalendarDate.ns) return new CalendarDate(data.year, data.month, data.date);
  const one = recordIn(data);
  if (!one) return data;
  const found: Record<string, unknown> = {};
  for (const name of Object.keys(one)) if (isNotNil(one[name])) found[name] = withoutContracts(one[name]);
  return found;
}

/** In a plain record, the reply's record that it was made of. */
export const sourceContract = Symbol('contract');

/** A reply without its contracts: their attributes are members, as of any other record. Days are texts. Copies can be sent back, see `sourceContract`. */
export function plain<T = any>(data: unknown): T;
export function plain(data: any): unknown {
  if (Array.isArray(data)) return data.filter(isNotNil).map((one) => plain(one));
  if (data?.ns === CalendarDate.ns) return new CalendarDate(data.year, data.month, data.date).day;
  const one = recordIn(data);
  if (!one) return data;
  const known = mapValues(pickBy(one, isNotNil), (value) => plain(value));
  return isContract(data) ? { ...known, [sourceContract]: data } : known;
}

/** A record by its members, whatever these hold, but for what is hidden from the user. Undefined for anything else. */
export function recordIn(data: any): Record<string, unknown> | undefined {
  if (data instanceof CalendarDate || !(data instanceof BaseDTO || isPlainObject(data))) return undefined;
  if (!isContract(data)) return data;
  return Object.fromEntries(data.attrs.filter((one) => one && !one.partialMaskType).map(({ name, value }) => [name, value]));
}

export interface SentContract {
  ns: string;
  attrs: { name: string; value?: unknown; partialMaskType?: number; changed?: boolean }[];
}
export const isContract = (data: any): data is SentContract => typeof data.ns === 'string' && Array.isArray(data.attrs);
