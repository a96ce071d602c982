/*
 * Pins down, for the type checker, which field names a query accepts, which values an update takes
 * and which references can write at all. The types are read off the references themselves, so a
 * changed signature is checked without an edit here.
 */
import { expectTypeOf, it } from 'vitest';
import { fsMessages } from './messages';
import { type dbUsers, fsCampaigns, type fsUserCampaigns } from './references';

/** The type check finds what is wrong here; at run time nothing happens. */
it('references know the names and values of their records, and who may write them', () => {
  type Asked = Parameters<typeof fsMessages.where>[0];
  expectTypeOf<'campaignId' | '_savedAt' | 'targetPlayer.name'>().toExtend<Asked>();
  expectTypeOf<'campaingId'>().not.toExtend<Asked>();
  expectTypeOf<'targetPlayer.nmae'>().not.toExtend<Asked>();

  // The keys may be dotted paths into nested records, and the value must fit the field.
  type Written = NonNullable<Parameters<ReturnType<typeof fsUserCampaigns>['update']>[1]>;
  expectTypeOf({ muted: 'FOREVER', 'macros.m1.name': 'Hit' } as const).toExtend<Written>();
  expectTypeOf({ muted: 5 }).not.toExtend<Written>();

  expectTypeOf(fsMessages).toHaveProperty('update');
  // A `CollectionReader` has no writing methods, and neither have the documents it hands out.
  expectTypeOf(fsCampaigns).not.toHaveProperty('update');
  expectTypeOf(fsCampaigns.doc('c')).not.toHaveProperty('set');
  expectTypeOf<'nmae'>().not.toExtend<Parameters<ReturnType<typeof dbUsers.child>['child']>[0]>();
});
