/** What the service recommends somebody to do next, by where it is to stand. */
export interface Outlet {
  outlet: OutletName | (string & {});
  contents: RecommendedActivity[];
}
/** As the service tells it. */
export type OutletAnswer = Omit<Outlet, 'contents'> & {
  contents?: (Omit<RecommendedActivity, 'metadata'> & Partial<RecommendedActivity>)[];
};
export type OutletName = 'DynamicPersonalizations' | 'QuickActions';

export interface RecommendedActivity {
  /** Its kind, such as "MISSING_SSN". */
  activity: string;
  /** The lowest comes first. */
  order?: number;
  metadata: {
    presentationcontext?: Presentation;
    deeplinkcontexts?: CallToAction[];
    /** What its description is filled with: first, of how many it speaks. */
    localizedMessageParams?: (string | number)[];
  };
}

/** How it looks, and its texts by key. */
export interface Presentation {
  type?: string;
  content?: { primary?: { caption?: string; description?: string } };
  action?: { primary?: { caption?: string; icon?: { name?: string } } };
  /** A quick action is marked with it. */
  tag?: string;
  /** The firm's staff may do it for a company, too. */
  allowedForInternalAlso?: boolean;
}

export interface CallToAction {
  type?: 'Primary' | 'Secondary';
  ctaType?: 'External' | 'Internal';
  ctaUrl?: string;
  context?: Launch[];
}

/** A screen of the portal. The secondary one opens once the primary one is there. */
export interface Launch {
  type?: 'Primary' | 'Secondary';
  name?: string;
  id?: string;
  /** As JSON. */
  context?: string;
}
