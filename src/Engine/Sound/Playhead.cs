namespace Trillium.Engine;

/// <summary>Adds the samples of a playing clip to the mix. Changes the volume gradually: a jump would be heard as a click.</summary>
/// <param name="leader">The playhead at whose relative position this one starts. Null to start at <paramref name="startSeconds"/>.</param>
sealed class Playhead(SoundClip clip, float pitch, bool loop, double startSeconds, Playhead? leader = null)
{
    /// <summary>The number of samples per channel over which the volume rises at the start. Small, because some clips begin with their loudest
    /// part.</summary>
    const int FirstRampLength = Mixer.Rate / 1000;

    /// <summary>The number of samples per channel over which a later change of the volume is spread. As long as a frame at 60 frames per second, so
    /// that changes in every frame sound smooth.</summary>
    const int RampLength = Mixer.Rate / 60;

    readonly double speed = (double)clip.Rate / Mixer.Rate * pitch;
    readonly double startPosition = startSeconds * clip.Rate;
    double position = startSeconds * clip.Rate;
    /// <summary>The position at the last call of AddTo, as a fraction of the clip's length.</summary>
    double progress;
    Playhead? leader = leader;
    float gain, targetGain, gainStep;
    int rampRemaining;

    public void AddTo(Span<float> stereo, float newTargetGain, bool isPaused)
    {
        // The leader comes first in the mix, so its progress is up to date.
        if (leader is not null) position = leader.progress * clip.Frames;
        leader = null;
        progress = position / clip.Frames;
        if (newTargetGain != targetGain) StartRamp(newTargetGain);
        if (isPaused && gain == 0) return;

        var samples = clip.Samples;
        var frames = clip.Frames;
        var rightChannel = clip.Channels - 1;
        for (var i = 0; i + 1 < stereo.Length; i += 2)
        {
            if (position >= frames)
            {
                if (!loop || frames == 0) return;
                position %= frames;
            }
            if (rampRemaining > 0) gain = --rampRemaining == 0 ? targetGain : gain + gainStep;

            var frame = (int)position;
            var fraction = (float)(position - frame);
            var (before, current, next, after) = (GetIndex(frame - 1), frame * clip.Channels, GetIndex(frame + 1), GetIndex(frame + 2));
            var level = gain * clip.Gain / 32768;
            stereo[i] += level * Interpolate(samples[before], samples[current], samples[next], samples[after], fraction);
            stereo[i + 1] += level * Interpolate(samples[before + rightChannel], samples[current + rightChannel], samples[next + rightChannel],
                samples[after + rightChannel], fraction);
            position += speed;
        }
    }

    /// <summary>Returns the index of a frame's first sample. In a loop, the first frame follows the last one.</summary>
    int GetIndex(int frame)
    {
        if ((uint)frame >= (uint)clip.Frames) frame = loop ? (frame + clip.Frames) % clip.Frames : Math.Clamp(frame, 0, clip.Frames - 1);
        return frame * clip.Channels;
    }

    /// <summary>Interpolates with a cubic curve. A linear one would add noise to clips with a low sample rate.</summary>
    static float Interpolate(float before, float current, float next, float after, float fraction) =>
        current + 0.5f * fraction
            * (next - before + fraction * (2 * before - 5 * current + 4 * next - after + fraction * (3 * (current - next) + after - before)));

    void StartRamp(float newTargetGain)
    {
        targetGain = newTargetGain;
        rampRemaining = position == startPosition ? FirstRampLength : RampLength;
        gainStep = (targetGain - gain) / rampRemaining;
    }
}
