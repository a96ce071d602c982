import { readdirSync, readFileSync } from 'node:fs';
import { join } from 'node:path';
import ts from 'typescript';
import { describe, expect, it } from 'vitest';
import { folder, read } from './catalogFiles';
import { LANGUAGES } from './languages';
import { getArguments, parseMessage } from './message';

const root = join(folder, '../..');

const english = read('en');
const getNames = (text: string, language = 'en') => getArguments(parseMessage({ text, language }).getAst());
const tryNames = (key: string, text: string, language: string) => {
  try {
    return { names: getNames(text, language) };
  } catch (error) {
    return { fault: `${language} ${key}: ${String(error)}` };
  }
};

/** Screens give these to system messages and no other; a translation may need one that the English text does not. */
const SYSTEM_MESSAGE = ['actor', 'target', 'actorWho', 'targetWho', 'message', 'unreadCount'];
const getAllowed = (key: string) =>
  key.startsWith('client:chat.systemMessages.') ? SYSTEM_MESSAGE : getNames(english.get(key) ?? '');

/** `{at, date}` and the like: screens give such values as finished texts. */
const FORMATTED_VALUE = /\{\s*\w+\s*,(?!\s*(?:plural|select))/;

describe('catalogs', () => {
  const languages = readdirSync(folder, { withFileTypes: true }).flatMap(entry =>
    entry.isDirectory() ? entry.name : [],
  );

  it('belong to a language of the app, which loads them', () => {
    expect(languages.filter(language => !LANGUAGES[language]?.translationFileLoader)).toEqual([]);
  });

  it.each(languages)(
    '%s holds well-formed texts under English keys, with values that the English ones get',
    language => {
      const faults = [...read(language)].flatMap(([key, text]) => {
        const englishKey = key.replace('server:AppStores.', 'server:appStores.');
        const { names = [], fault } = tryNames(key, text, language);
        if (fault) return fault;
        if (FORMATTED_VALUE.test(text)) return `${language} ${key}: formats a value that is a text`;
        if (!english.has(englishKey)) return `${language} ${key}: no such key in English`;
        const allowed = getAllowed(englishKey);
        return names
          .filter(name => !allowed.includes(name))
          .map(name => `${language} ${key}: nobody gives {${name}}`);
      });
      expect(faults).toEqual([]);
    },
  );

  it.each(languages)(
    '%s names every label of the example sheet, and its guides teach rolls with its fields',
    language => {
      const texts = read(language);
      const labels = texts.get('shared:sheetTemplate.exampleSheetDnd5e')!.split(',');
      expect([labels.length, labels.filter(label => label.length > 20)]).toEqual([41, []]);
      const fields = [...texts].flatMap(([key, text]) =>
        key.startsWith('guides:') ? (text.match(/:[\w-]+:/g) ?? []) : [],
      );
      expect(fields).toEqual([':str-mod:', ':str-mod:']);
    },
  );
});

const KEY = /^(client|guides|news|server|shared):[\w/.*-]*[a-zA-Z][\w/.*-]*$/;

/** The keys that stand in an expression as texts, also in the branches of a choice; "*" is what a template fills in. */
const getKeys = (node: ts.Node): string[] => {
  if (ts.isTypeNode(node)) return [];
  if (ts.isStringLiteralLike(node)) return KEY.test(node.text) ? [node.text] : [];
  const template = ts.isTemplateExpression(node)
    ? [node.head.text, ...node.templateSpans.map(({ literal }) => literal.text)].join('*')
    : '';
  const keys = KEY.test(template) ? [template] : [];
  ts.forEachChild(node, child => void keys.push(...getKeys(child)));
  return keys;
};

/** What a call hands over by name; nothing when that cannot be read off the code. */
const getGiven = (values: ts.Expression | undefined) => {
  if (!values) return [];
  if (!ts.isObjectLiteralExpression(values) || values.properties.some(ts.isSpreadAssignment))
    return undefined;
  return values.properties.map(property => property.name?.getText().replace(/['"]/g, ''));
};

const isKnown = (key: string) => {
  if (!key.includes('*')) return english.has(key);
  const pattern = new RegExp(`^${key.replaceAll('.', '\\.').replaceAll('*', '.*')}$`);
  return [...english.keys()].some(known => pattern.test(known));
};

const checkCode = (file: string, code: string) => {
  const source = ts.createSourceFile(file, code, ts.ScriptTarget.Latest, true);
  const missing = getKeys(source)
    .filter(key => !isKnown(key))
    .map(key => `${file}: ${key} is in no English catalog`);

  const lacking: string[] = [];
  const visit = (node: ts.Node) => {
    if (ts.isCallExpression(node) && /(^|\.)(t|translate)$/.test(node.expression.getText())) {
      const index = node.arguments.findIndex(argument => getKeys(argument).some(key => english.has(key)));
      const given = getGiven(node.arguments[index + 1]);
      const keys = index < 0 || !given ? [] : getKeys(node.arguments[index]!);
      for (const key of keys) {
        const names = getNames(english.get(key) ?? '').filter(name => !given?.includes(name));
        lacking.push(...names.map(name => `${file}: ${key} gets no {${name}}`));
      }
    }
    ts.forEachChild(node, visit);
  };
  visit(source);
  return [...missing, ...lacking];
};

describe('code', () => {
  it('uses texts that exist and gives them their values', () => {
    const files = ['src', 'server'].flatMap(folder =>
      readdirSync(join(root, folder), { recursive: true, encoding: 'utf8' }).map(file => join(folder, file)),
    );
    const faults = files
      .filter(file => /\.tsx?$/.test(file) && !/\.test\.tsx?$/.test(file))
      .flatMap(file => {
        const code = readFileSync(join(root, file), 'utf8');
        return /['"`](client|guides|news|server|shared):/.test(code) ? checkCode(file, code) : [];
      });
    expect(faults).toEqual([]);
  });

  it('is told about a wrong key and a missing value', () => {
    const code = `
      t('shared:common.okay'); t(yes ? 'shared:common.ok' : 'client:chat.until'); t(\`shared:errors.\${code}\`);
      t('client:chat.mute.until'); t('client:chat.mute.until', { format }); translate(language, 'server:emails.common.hi', {});
      t('client:chat.mute.until', { ...values }); <Empty title="client:chatList.none" />;
      t(\`client:chat.mute.\${name}Titel\` as TextKey); t(('client:chat.mute.' + name) as TextKey);`;
    expect(checkCode('a.tsx', code)).toEqual([
      'a.tsx: shared:common.okay is in no English catalog',
      'a.tsx: client:chat.until is in no English catalog',
      'a.tsx: client:chatList.none is in no English catalog',
      'a.tsx: client:chat.mute.*Titel is in no English catalog',
      'a.tsx: client:chat.mute. is in no English catalog',
      'a.tsx: client:chat.mute.until gets no {format}',
      'a.tsx: server:emails.common.hi gets no {userName}',
    ]);
  });
});
