#!/usr/bin/env bash
# All that CI runs: packages, types, lint, production build, tests. One command on a machine with Node.
set -euo pipefail
cd "$(dirname "$0")/.."

node scripts/ready.mjs

if ! node -e "import('./scripts/chromium.mjs').then((m) => process.exit(m.findChromium() ? 0 : 1))"; then
  { [ "$(id -u)" = 0 ] && command -v apt-get && apt-get update -qq && apt-get install -y -qq chromium fonts-noto-cjk; } >/dev/null ||
    npx playwright-core install chromium ||
    { echo 'The tests need Chromium: install it, or name it in CHROMIUM.' >&2; exit 1; }
fi

npm run -s types
npm run -s lint
npm run -s kit >/dev/null
# The journeys make the production build.
npm run -s test
