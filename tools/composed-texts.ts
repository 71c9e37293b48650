import { readFileSync } from 'node:fs';
import { join } from 'node:path';
import ts from 'typescript';
import { filesOf } from './files';

/** Placeholder for a part of a key whose possible values the types don't tell. */
const anything = '*';

/**
 * Returns the text keys that the page composes at run time, such as `web.gender_${gender}`. Each key appears once for
 * every value that its parts can have according to their types, with "*" for parts of unknown value.
 */
export function composedKeys(root: string): string[] {
  const written = filesOf(join(root, 'web'), /(?<!\.spec)\.(html|ts)$/)
    .filter((file) => !/web[\\/]texts/.test(file))
    .map((file) => [file, readFileSync(file, 'utf8')] as const);
  const sources = written.filter(([file, text]) => file.endsWith('.ts') && composed.test(text)).map(([file]) => file);
  const { compilerOptions } = JSON.parse(readFileSync(join(root, 'tsconfig.json'), 'utf8')) as {
    compilerOptions: object;
  };
  const { options } = ts.convertCompilerOptionsFromJson({ ...compilerOptions, incremental: false }, root);
  const host = ts.createCompilerHost(options);
  // Resolves only the page's own modules, because the types of packages would take seconds to read.
  host.resolveModuleNameLiterals = (names, from) =>
    names.map(({ text }) =>
      /^[#.]/.test(text) ? ts.resolveModuleName(text, from, options, host) : { resolvedModule: undefined },
    );
  const program = ts.createProgram(
    sources,
    { ...options, types: [], lib: ['lib.es2023.d.ts'], tsBuildInfoFile: undefined },
    host,
  );
  const checker = program.getTypeChecker();

  const keys = new Set<string>();
  const look = (node: ts.Node, types?: ts.TypeChecker): void => {
    const isComposed =
      (ts.isTemplateExpression(node) && composed.test(node.getText())) || (isSum(node) && /'/.test(node.getText()));
    const found = isComposed ? valuesOf(node, types).filter((key) => textGroups.test(key)) : [];
    if (found.length) for (const key of found) keys.add(key);
    else ts.forEachChild(node, (child) => look(child, types));
  };
  for (const file of sources) look(program.getSourceFile(file)!, checker);
  for (const [, text] of written)
    for (const [, expression] of text.matchAll(/(?<=[="{(\n])((?:'[^'\n]*'|[^'"`{}|\n])+)\| translate/g))
      look(ts.createSourceFile('', expression!, ts.ScriptTarget.ES2022, true));
  return [...keys];
}

const textGroups = /^(web|se|lite|modal|topmenu|toaster|resources|autoDesign)\../;
/** Matches "web.x_${…}", 'web.x_' + …, and `${question}_title`, whose beginning is defined elsewhere. */
const composed =
  /[`'](web|se|lite|modal|topmenu|toaster|resources|autoDesign)\.[\w.]*(\$\{|'\s*\+)|`\$\{[^}]*\}[\w.]*[a-z]`/;

const isSum = (node: ts.Node): node is ts.BinaryExpression =>
  ts.isBinaryExpression(node) &&
  node.operatorToken.kind === ts.SyntaxKind.PlusToken &&
  !ts.isNumericLiteral(node.right);

function valuesOf(node: ts.Expression, types?: ts.TypeChecker): string[] {
  const either = (...nodes: ts.Expression[]) => nodes.flatMap((each) => valuesOf(each, types));
  const joined = (before: string[], after: string[]) => before.flatMap((one) => after.map((other) => one + other));
  if (ts.isStringLiteralLike(node)) return [node.text];
  if (ts.isParenthesizedExpression(node)) return valuesOf(node.expression, types);
  if (ts.isConditionalExpression(node)) return either(node.whenTrue, node.whenFalse);
  if (isSum(node)) return joined(valuesOf(node.left, types), valuesOf(node.right, types));
  if (ts.isTemplateExpression(node))
    return node.templateSpans.reduce(
      (text, { expression, literal }) => joined(joined(text, valuesOf(expression, types)), [literal.text]),
      [node.head.text],
    );
  const type = types?.getTypeAtLocation(node);
  const parts = type?.isUnion() ? type.types : type ? [type] : [];
  const isListed = parts.length > 0 && parts.every((part) => part.isStringLiteral());
  return isListed ? parts.map((part) => (part as ts.StringLiteralType).value) : [anything];
}
