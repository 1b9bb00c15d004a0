/**
 * Computes a formula while reading it, one token ahead, without building a tree. `sum` calls
 * `product`, that calls `signed`, and that `single`, so the deeper function binds tighter;
 * brackets lead back to `sum`. With gfLv = 3, "gfLv*10+5" gives 35. The sticky pattern keeps its
 * position between calls, so each evaluation resets it first.
 */
const tokens = /\s*(?:(\d+\.?\d*|\.\d+)|([\p{L}_]\w*)|(\S))/uy;

/**
 * Reckons an arithmetic formula with + − * / % ^, brackets and named variables, such as "gfLv*10+5".
 * Texts of the configuration are never run as code.
 */
export function evaluate(formula: string, variables: Record<string, number> = {}) {
  let number: string | undefined;
  let name: string | undefined;
  let sign: string | undefined;
  tokens.lastIndex = 0;

  const next = () => {
    // At the end all three become undefined and the position falls back to 0, so nothing may read
    // on after that.
    [, number, name, sign] = tokens.exec(formula) ?? [];
  };
  const wrong = (expected: string) =>
    new Error(`"${formula}" needs ${expected} where it has ${number ?? name ?? sign ?? 'its end'}.`);
  const take = (...signs: string[]) => {
    const found = sign !== undefined && signs.includes(sign) ? sign : undefined;
    if (found) next();
    return found;
  };

  function sum(): number {
    let value = product();
    for (let by = take('+', '-'); by; by = take('+', '-')) value += by === '+' ? product() : -product();
    return value;
  }
  function product(): number {
    let value = signed();
    for (let by = take('*', '/', '%'); by; by = take('*', '/', '%')) {
      const other = signed();
      value = by === '*' ? value * other : by === '/' ? value / other : value % other;
    }
    return value;
  }
  // The sign binds looser than the power, and powers group from the right: "-2^2" is -4, "2^3^2"
  // is 512.
  function signed(): number {
    const minus = take('+', '-');
    if (minus) return minus === '-' ? -signed() : signed();
    const base = single();
    return take('^') ? base ** signed() : base;
  }
  function single(): number {
    if (take('(')) {
      const value = sum();
      if (!take(')')) throw wrong('")"');
      return value;
    }
    const value =
      number !== undefined
        ? Number(number)
        : name !== undefined && Object.hasOwn(variables, name)
          ? variables[name]
          : undefined;
    if (value === undefined) throw wrong('a number or a known name');
    next();
    return value;
  }

  next();
  const value = sum();
  // Catches leftovers such as the 3 in "2 3".
  if (number ?? name ?? sign) throw wrong('an operator');
  return value;
}
