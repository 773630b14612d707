import type { Company, Person, User, World } from '@vandrel/sandbox/world';
import { orderBy } from 'es-toolkit';
import {
  type ApprovalRule,
  approverTypes,
  type ChangeType,
  changesBy,
} from '../../src/approvals/approvals';
import { type HeldChange, namedPersonOf, type ProposedChange } from './change';
import { firstRequests, firstRules } from './first';

/** `requestId` is the id that the page sent when it created the rule. */
export interface KeptRule extends ApprovalRule {
  requestId?: string;
}

/** The approval rules of one company, and its changes that are waiting or were decided. */
export class ApprovalBook {
  rules: readonly KeptRule[];
  private readonly heldChanges: HeldChange[] = [];
  private isComplete = false;

  constructor(
    private readonly company: Company,
    private readonly world: World,
  ) {
    this.rules = firstRules(company);
  }

  get changes(): readonly HeldChange[] {
    if (!this.isComplete) {
      this.isComplete = true;
      // These services add their waiting changes when they are created.
      this.world.book('people', this.company);
      if (this.company.products.includes('PAYROLL')) this.world.book('payroll', this.company);
      this.heldChanges.push(...firstRequests(this.company, this.world));
    }
    return orderBy(this.heldChanges, ['requestedAt'], ['desc']);
  }
  find = (id: string | undefined): HeldChange | undefined =>
    this.changes.find((one) => one.id === id);

  hold(change: ProposedChange): HeldChange {
    const held: HeldChange = Object.assign(change, { status: 'PENDING' as const });
    this.heldChanges.push(held);
    return held;
  }

  /**
   * Returns whether a change by this user needs an approval, even if the user has the right to make
   * it. This also applies to the approvers that a rule names.
   */
  holdsBack(changeType: ChangeType, user: User, about?: Person): boolean {
    const rule = this.ruleFor(changeType, user.guid);
    return rule !== undefined && this.approversByRule(rule, about, user.guid).length > 0;
  }

  mayDecide(change: ProposedChange, user: User): boolean {
    if (user.guid === change.requestedBy.guid) return false;
    const requester = change.requestedBy.guid;
    const rule = this.ruleFor(change.changeType, requester);
    const approvers = rule ? this.approversByRule(rule, change.about, requester) : [];
    return approvers.length > 0 ? approvers.includes(user) : change.mayDecide(user);
  }
  approversOf = (change: ProposedChange): User[] =>
    this.colleagues.filter((user) => this.mayDecide(change, user));

  /** Decides on a change, even if it was decided before. */
  decide(
    change: HeldChange,
    user: User,
    status: 'APPROVED' | 'DECLINED',
    reason?: string,
  ): HeldChange {
    if (status === 'APPROVED') change.carryOut?.();
    return Object.assign(change, {
      status,
      decidedBy: namedPersonOf(user),
      decidedAt: this.world.now().toISOString(),
      ...(reason && { reason }),
    });
  }

  withdraw(change: HeldChange): void {
    change.status = 'WITHDRAWN';
  }

  /** The users of the company, without the firm's staff. */
  get colleagues(): User[] {
    return this.world.users.filter(({ caids }) => caids.includes(this.company.caid));
  }
  get approvers(): User[] {
    return this.colleagues.filter(({ kind }) => kind === 'admin' || kind === 'supervisor');
  }

  private ruleFor(changeType: ChangeType, requester: string | undefined): ApprovalRule | undefined {
    const kind = this.world.users.find(({ guid }) => guid === requester)?.kind;
    const isAdministrator = kind === 'admin' || kind === 'staff';
    const group = isAdministrator ? changesBy.administrators : changesBy.employees;
    return this.rules.find(
      (rule) =>
        rule.changeTypes.includes(changeType) &&
        (rule.changesBy === changesBy.everybody || rule.changesBy === group),
    );
  }
  /**
   * Returns the approvers that a rule names: the person's supervisor or one user. Users whose role
   * doesn't allow them to approve are left out.
   */
  private namedBy({ approverType, approver }: ApprovalRule, about?: Person): User[] {
    if (approverType === approverTypes.person)
      return this.approvers.filter(({ guid }) => guid === approver?.guid);
    if (!about || approverType !== approverTypes.supervisor) return [];
    const supervisor = this.world.book('people', this.company).supervisorOf(about);
    return supervisor ? this.approvers.filter(({ weid }) => weid === supervisor.weid) : [];
  }
  /**
   * Returns who can approve a change. If the rule names nobody except the requester, these are the
   * other administrators.
   */
  private approversByRule(
    rule: ApprovalRule,
    about: Person | undefined,
    requester: string | undefined,
  ): User[] {
    const isOther = ({ guid }: User) => guid !== requester;
    const named = this.namedBy(rule, about).filter(isOther);
    if (named.length > 0) return named;
    return this.colleagues.filter((user) => user.kind === 'admin' && isOther(user));
  }
}
