/** The phone's JavaScript engine has no plural rules: these are the ones of our languages, for whole numbers. */

const isOne = (count: number) => (count === 1 ? 'one' : 'other');

const RULES: Record<string, (count: number) => Intl.LDMLPluralRule> = {
  pt: count => (count === 0 || count === 1 ? 'one' : 'other'),
  ru: count => {
    const last = count % 10;
    const isTeen = Math.floor((count % 100) / 10) === 1;
    if (last === 1 && !isTeen) return 'one';
    return last >= 2 && last <= 4 && !isTeen ? 'few' : 'many';
  },
};

export class PluralRules {
  private readonly rule: (count: number) => Intl.LDMLPluralRule;

  constructor(locales?: string | readonly string[]) {
    const [language = ''] = [locales].flat();
    this.rule = RULES[language.slice(0, 2)] ?? isOne;
  }

  select(count: number) {
    return this.rule(Math.abs(count));
  }
}

export const providePluralRules = () => {
  const intl = Intl as { PluralRules?: unknown };
  intl.PluralRules ??= PluralRules;
};
