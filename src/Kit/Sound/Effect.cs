using Trillium.Engine;

namespace Trillium.Kit;

/// <summary>What one instrument plays in an effect.</summary>
public sealed record Layer(Instrument Instrument, string Notes, double Volume = 1);

/// <summary>A short sound: the notes of a few instruments that begin together. Each word of the notes lasts for the given milliseconds.</summary>
public sealed record Effect(string Names, double Milliseconds, params Layer[] Layers) : Sound(Names)
{
    const double Loudness = -18;

    /// <summary>How many decibels the effect stands back behind the others.</summary>
    public double Softer { get; init; }

    /// <summary>How much of the room is heard around the sound.</summary>
    public float Air { get; init; } = 0.12f;

    public override SoundClip Render()
    {
        var parts = Layers.Select(layer => (layer.Instrument, layer.Volume, Notes: Phrase.Read(Steps(layer), Key.Parse))).ToList();
        var recording = new Recording(parts.Max(part => part.Notes.Max(note => note.Start + part.Instrument.Duration(note))) + 3 * Air);
        foreach (var (instrument, volume, notes) in parts) recording.Play(instrument, notes, volume);
        recording.Resound(new Room(seconds: 0.8), Air);
        return recording.Finish(AllNames[0], Loudness - Softer);
    }

    IEnumerable<Step> Steps(Layer layer) => layer.Notes.Split(' ', StringSplitOptions.RemoveEmptyEntries)
        .Select((word, i) => new Step(word, i * Milliseconds / 1000, Milliseconds / 1000));
}
