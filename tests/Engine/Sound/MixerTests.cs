using Trillium.Engine;

namespace Trillium.Tests;

public sealed class MixerTests
{
    readonly Mixer mixer = new();

    [Theory]
    [InlineData(1, 0.5)]
    [InlineData(2, 0.25)]
    public void Voice_ends_with_its_clip(float pitch, double endSeconds)
    {
        var voice = mixer.Play(CreateHum(0.5), mixer.Effects, pitch: pitch);

        mixer.Advance(endSeconds - 0.01);
        Assert.True(voice.IsPlaying);
        mixer.Advance(0.02);
        Assert.False(voice.IsPlaying);
        Assert.Empty(mixer.PlayingVoices);
    }

    [Fact]
    public void Paused_voice_does_not_advance()
    {
        var voice = mixer.Play(CreateHum(0.5), mixer.Effects);

        voice.Paused = true;
        mixer.Advance(9);
        voice.Paused = false;
        mixer.Paused = true;
        mixer.Paused = true;
        mixer.Advance(9);
        mixer.Paused = false;

        mixer.Advance(0.4);
        Assert.True(voice.IsPlaying);
        mixer.Advance(0.2);
        Assert.False(voice.IsPlaying);
    }

    [Fact]
    public void Loop_plays_until_it_has_faded_out()
    {
        var voice = mixer.Play(CreateHum(0.5), mixer.Music, loop: true);

        mixer.Advance(100);
        voice.Stop(fadeSeconds: 1);
        mixer.Advance(0.9);
        Assert.True(voice.IsPlaying);
        mixer.Advance(0.2);
        Assert.False(voice.IsPlaying);
    }

    [Fact]
    public void Clip_is_heard_to_its_end_when_the_audio_device_lags()
    {
        mixer.Play(CreateHum(0.1), mixer.Effects);
        mixer.Advance(0.11);

        Assert.True(GetPeak(MixLeft(0.1)) > 0.2);
        mixer.Advance(1);
        Assert.Equal(0, GetPeak(MixLeft(0.1)));
    }

    public static TheoryData<string, Action<Mixer, Voice>, bool> Changes => new()
    {
        { "goes on in its loop", (_, _) => { }, true },
        { "is paused", (_, voice) => voice.Paused = true, false },
        { "is muted", (_, voice) => voice.Muted = true, false },
        { "is stopped", (_, voice) => voice.Stop(), false },
        { "is made softer", (_, voice) => voice.Volume = 0.5f, true },
        { "has its bus muted", (mixer, _) => mixer.Effects.Muted = true, false },
        { "has another bus muted", (mixer, _) => mixer.Music.Muted = true, true },
        { "is held with all others", (mixer, _) => mixer.Paused = true, false },
    };

    [Theory]
    [MemberData(nameof(Changes))]
    public void Changing_a_voice_causes_no_audible_click(string change, Action<Mixer, Voice> apply, bool isHeardAfterwards)
    {
        var voice = mixer.Play(CreateHum(0.1), mixer.Effects, loop: true);
        var before = MixLeft(0.234);
        apply(mixer, voice);
        var after = MixLeft(0.3);

        Assert.True(GetMaxStep([.. before, .. after]) < 0.03, $"a voice that {change} clicks");
        Assert.Equal(isHeardAfterwards, GetPeak(after[^1000..]) > 0.1);
    }

    [Fact]
    public void Paused_voice_resumes_at_the_same_position()
    {
        var voice = mixer.Play(CreateRamp(1), mixer.Effects);
        MixLeft(0.2);
        voice.Paused = true;
        var previousPeak = GetPeak(MixLeft(5));
        voice.Paused = false;

        Assert.InRange(MixLeft(0.05)[^1], previousPeak, previousPeak + 0.1);
    }

    [Fact]
    public void Second_version_of_a_loop_plays_in_sync_with_the_first()
    {
        var (wave, inverseWave) = (CreateRamp(1), CreateRamp(-1));
        var voice = mixer.Play(wave, mixer.Music, loop: true);
        // Advance the game's clock and the audio device by different times: they are never exactly in sync.
        mixer.Advance(0.3);
        MixLeft(0.2);
        var secondVoice = mixer.PlayAlong(voice, inverseWave);
        MixLeft(0.1);

        // The second wave is the inverse of the first: together they are silent.
        Assert.Equal(0, GetPeak(MixLeft(1)), 0.0001f);
        Assert.Equal(voice.Position, secondVoice.Position);
    }

    [Fact]
    public void Nested_game_is_heard_while_the_outer_one_is_paused()
    {
        var (outerVoice, nestedVoice) = (mixer.Play(CreateHum(0.5), mixer.Effects), mixer.Play(CreateHum(0.5), new Bus()));
        mixer.Paused = true;
        Assert.True(GetPeak(MixLeft(0.3)[^1000..]) > 0.2);
        mixer.Advance(0.6);
        Assert.Equal((true, false), (outerVoice.IsPlaying, nestedVoice.IsPlaying));
    }

    [Fact]
    public void Sum_of_many_voices_does_not_exceed_full_volume()
    {
        for (var i = 0; i < 40; i++) mixer.Play(CreateHum(1), mixer.Effects);

        Assert.InRange(GetPeak(MixLeft(0.5)), 0.8, 1);
    }

    [Fact]
    public void Mixing_allocates_no_memory()
    {
        mixer.Play(CreateHum(1), mixer.Effects, pitch: 1.5f, loop: true);
        var samples = new float[512];
        mixer.Mix(samples);

        var previousBytes = GC.GetAllocatedBytesForCurrentThread();
        for (var i = 0; i < 100; i++) mixer.Mix(samples);
        Assert.Equal(previousBytes, GC.GetAllocatedBytesForCurrentThread());
    }

    static SoundClip CreateRamp(int direction) => new("rising", Mixer.Rate, 1, [.. Enumerable.Range(0, 30000).Select(i => (short)(direction * i))]);

    /// <summary>Creates a tone whose waves fit exactly into a tenth of a second, so that it can be repeated without a click.</summary>
    static SoundClip CreateHum(double seconds) => new("hum", Mixer.Rate, 1,
        [.. Enumerable.Range(0, (int)(seconds * Mixer.Rate)).Select(i => (short)(16000 * Math.Sin(2 * Math.PI * 200 * i / Mixer.Rate)))]);

    /// <summary>Mixes sound of this length in blocks, as an audio device requests it, and returns the left channel.</summary>
    float[] MixLeft(double seconds)
    {
        var stereo = new float[(int)(seconds * Mixer.Rate) * 2];
        for (var start = 0; start < stereo.Length; start += 942) mixer.Mix(stereo.AsSpan(start, Math.Min(942, stereo.Length - start)));
        return [.. stereo.Where((_, i) => i % 2 == 0)];
    }

    static float GetPeak(float[] wave) => wave.Max(Math.Abs);

    static float GetMaxStep(float[] wave) => wave.Zip(wave.Skip(1), (a, b) => Math.Abs(b - a)).Max();
}
