/*
 * Draws two turning loaders as SVG, both hidden from screen readers. One is an arc that fades out
 * by a gradient; the other lays an arc of changing length over a full circle.
 */
import { css, keyframes } from '@emotion/css';
import { type CSSProperties, useId } from 'react';
import { colours } from '../theme/colours';

const turning = css({ animation: 'strell-turn 1s linear infinite' });

export function Spinner({ size = 32, color = 'var(--gray-2)' }: { size?: number; color?: string }) {
  // A shared id would give every spinner the colour of the first.
  const gradient = useId();
  // The stops inherit the colour from the variable on the `svg`. The gradient's centre lies above
  // the picture: it is clear up to a radius of 11.25 (0.234375 × 48) and opaque from 31.75. The
  // arc's start at the top is 10.5 away and invisible, its end on the left about 33 away and
  // solid.
  return (
    <svg
      className={turning}
      style={{ '--spinner-color': color } as CSSProperties}
      width={size}
      height={size}
      viewBox="0 0 40 40"
      fill="none"
      aria-hidden="true"
    >
      <path d="M20 2.5A17.5 17.5 0 1 1 2.5 20" stroke={`url(#${gradient})`} strokeWidth={5} strokeLinecap="round" />
      <radialGradient id={gradient} gradientUnits="userSpaceOnUse" cx={20} cy={-8} r={48}>
        <stop offset={0.234375} stopColor="var(--spinner-color)" stopOpacity={0} />
        <stop offset={0.661458} stopColor="var(--spinner-color)" />
        <stop offset={1} stopColor="var(--spinner-color)" />
      </radialGradient>
    </svg>
  );
}

// Each offset is held for a sixteenth of the cycle, and moves to the next in another.
const offsets = [136.5, 91, 45.5, 15.5, 45.5, 91, 115, 172];
/**
 * Step 1 yields `12.5%, 18.75%`, which holds 91 for half a second of the eight; by 25% it has
 * moved to 45.5. The last hold ends at 93.75%, and `to` leads back to the first offset, so that
 * the loop does not jump.
 */
const growAndShrink = keyframes({
  ...Object.fromEntries(
    offsets.map((strokeDashoffset, step) => [`${step * 12.5}%, ${step * 12.5 + 6.25}%`, { strokeDashoffset }]),
  ),
  to: { strokeDashoffset: offsets[0] },
});
/**
 * The dash of 182 is about the circle's whole length, and the offset hides part of it: 136.5
 * leaves 45.5, a quarter, and 15.5 leaves 166.5.
 */
const arc = css({ strokeDashoffset: offsets[0], animation: `${growAndShrink} 8s linear infinite` });
const circle = { cx: '50%', cy: '50%', r: '45.5%', strokeWidth: 5 };

export function CircleLoader({ size }: { size: number | string }) {
  return (
    <div className="circle-loader-wrapper">
      <svg className={turning} width={size} height={size} viewBox="0 0 64 64" fill="none" aria-hidden="true">
        <circle {...circle} stroke={colours.progressIndicator.bgDefault} />
        <circle
          {...circle}
          className={arc}
          stroke={colours.progressIndicator.borderDefault}
          strokeLinecap="round"
          strokeDasharray={182}
        />
      </svg>
    </div>
  );
}
