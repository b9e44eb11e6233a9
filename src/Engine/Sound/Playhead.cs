namespace Trillium.Engine;

/// <summary>The place in a clip that is being heard; it belongs to the loudspeaker's thread. Loudness changes in short ramps, since a jump
/// in the wave is heard as a click.</summary>
sealed class Playhead(SoundClip clip, float pitch, bool loop, double from)
{
    /// <summary>So short that a clip which begins with its loudest moment keeps it.</summary>
    const int FirstRamp = Mixer.Rate / 1000;

    /// <summary>As long as a frame of the game, so that a volume moved a little in every frame glides evenly.</summary>
    const int Ramp = Mixer.Rate / 60;

    readonly double speed = (double)clip.Rate / Mixer.Rate * pitch;
    readonly double start = from * clip.Rate;
    double position = from * clip.Rate;
    float gain, goal, step;
    int rampLeft;

    public void AddTo(Span<float> stereo, float newGoal, bool halted)
    {
        if (newGoal != goal) Aim(newGoal);
        if (halted && gain == 0) return;

        var samples = clip.Samples;
        var frames = clip.Frames;
        var rightSide = clip.Channels - 1;
        for (var i = 0; i + 1 < stereo.Length; i += 2)
        {
            if (position >= frames)
            {
                if (!loop || frames == 0) return;
                position %= frames;
            }
            if (rampLeft > 0) gain = --rampLeft == 0 ? goal : gain + step;

            // Between two stored samples the wave is taken as a straight line; the last one of a loop leads on to its first.
            var frame = (int)position;
            var next = frame + 1 < frames ? frame + 1 : loop ? 0 : frame;
            var (here, there) = (frame * clip.Channels, next * clip.Channels);
            var way = (float)(position - frame);
            var level = gain * clip.Gain / 32768;
            stereo[i] += level * (samples[here] + way * (samples[there] - samples[here]));
            stereo[i + 1] += level * (samples[here + rightSide] + way * (samples[there + rightSide] - samples[here + rightSide]));
            position += speed;
        }
    }

    void Aim(float newGoal)
    {
        goal = newGoal;
        rampLeft = position == start ? FirstRamp : Ramp;
        step = (goal - gain) / rampLeft;
    }
}
