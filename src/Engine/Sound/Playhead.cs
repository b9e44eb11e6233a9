namespace Trillium.Engine;

/// <summary>The place in a clip that is being heard; it belongs to the loudspeaker's thread. Loudness changes in short ramps, since a jump
/// in the wave is heard as a click.</summary>
/// <param name="leader">Another one, with which this one begins and then keeps step; its clip is another form of the same.</param>
sealed class Playhead(SoundClip clip, float pitch, bool loop, double from, Playhead? leader = null)
{
    /// <summary>So short that a clip which begins with its loudest moment keeps it.</summary>
    const int FirstRamp = Mixer.Rate / 1000;

    /// <summary>As long as a frame of the game, so that a volume moved a little in every frame glides evenly.</summary>
    const int Ramp = Mixer.Rate / 60;

    readonly double speed = (double)clip.Rate / Mixer.Rate * pitch;
    readonly double start = from * clip.Rate;
    double position = from * clip.Rate;
    double share;
    Playhead? leader = leader;
    float gain, goal, step;
    int rampLeft;

    public void AddTo(Span<float> stereo, float newGoal, bool halted)
    {
        // The leader comes first in the mix, so it has moved on by this piece of it.
        if (leader is not null) position = leader.share * clip.Frames;
        leader = null;
        share = position / clip.Frames;
        if (newGoal != goal) Aim(newGoal);
        if (halted && gain == 0) return;

        var samples = clip.Samples;
        var frames = clip.Frames;
        var side = clip.Channels - 1;
        for (var i = 0; i + 1 < stereo.Length; i += 2)
        {
            if (position >= frames)
            {
                if (!loop || frames == 0) return;
                position %= frames;
            }
            if (rampLeft > 0) gain = --rampLeft == 0 ? goal : gain + step;

            var frame = (int)position;
            var way = (float)(position - frame);
            var (before, here, next, after) = (Place(frame - 1), frame * clip.Channels, Place(frame + 1), Place(frame + 2));
            var level = gain * clip.Gain / 32768;
            stereo[i] += level * Curve(samples[before], samples[here], samples[next], samples[after], way);
            stereo[i + 1] += level * Curve(samples[before + side], samples[here + side], samples[next + side], samples[after + side], way);
            position += speed;
        }
    }

    /// <summary>Where a moment's samples lie. The last one of a loop leads on to its first.</summary>
    int Place(int frame)
    {
        if ((uint)frame >= (uint)clip.Frames) frame = loop ? (frame + clip.Frames) % clip.Frames : Math.Clamp(frame, 0, clip.Frames - 1);
        return frame * clip.Channels;
    }

    /// <summary>The wave between two stored samples, bent as those around them tell. A straight line would add a hiss to slow samples.</summary>
    static float Curve(float before, float here, float next, float after, float way) =>
        here + 0.5f * way * (next - before + way * (2 * before - 5 * here + 4 * next - after + way * (3 * (here - next) + after - before)));

    void Aim(float newGoal)
    {
        goal = newGoal;
        rampLeft = position == start ? FirstRamp : Ramp;
        step = (goal - gain) / rampLeft;
    }
}
