using Trillium.Engine;

namespace Trillium.Kit;

/// <summary>A short sound: a few instruments that begin together. Each word of their notes lasts for the given milliseconds.</summary>
public sealed record SoundEffect(string Names, double Milliseconds, params Tune[] Tunes) : Sound(Names)
{
    const double Loudness = -18;

    /// <summary>How many decibels the effect stands back behind the others.</summary>
    public double Softer { get; init; }

    /// <summary>How much of the room is heard around the sound.</summary>
    public float Air { get; init; } = 0.12f;

    public override SoundClip Render()
    {
        var parts = Tunes.Select(tune => (tune.Instrument, tune.Volume, Notes: Phrase.Read(Steps(tune)))).ToList();
        var recording = new Recording(parts.Max(part => part.Notes.Max(note => note.Start + part.Instrument.Duration(note))) + 3 * Air);
        foreach (var (instrument, volume, notes) in parts) recording.Play(instrument, notes, volume);
        recording.Resound(new Reverb(seconds: 0.8), Air);
        return recording.Finish(AllNames[0], Loudness - Softer);
    }

    IEnumerable<Step> Steps(Tune tune) => tune.Notes.Split(' ', StringSplitOptions.RemoveEmptyEntries)
        .Select((word, i) => new Step(word, i * Milliseconds / 1000, Milliseconds / 1000));
}
