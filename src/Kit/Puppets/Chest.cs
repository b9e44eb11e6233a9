using Trillium.Engine;

namespace Trillium.Kit;

/// <summary>A chest that waits ("idle", to be looped), is shaken ("shake") and springs open ("open").</summary>
public sealed class Chest : IconPuppet
{
    /// <summary>The moment of "open" in which the lid flies up.</summary>
    public const float OpensAt = 0.6f;

    /// <param name="kind">"chest" or "star-chest".</param>
    public Chest(string kind = "chest") : base(kind,
        Whole($"kit/{kind}-closed", "closed"), Whole($"kit/{kind}-open", "opened"))
    {
        Acts =
        [
            Breathe("idle").Scale("opened", (0, 0)),
            new Act("shake", 0.5f).Scale("opened", (0, 0)).Turn("all", (0, 0), (0.08f, -6), (0.18f, 6), (0.28f, -5), (0.38f, 3), (0.5f, 0)),
            new Act("open", 1.1f)
                .Turn("all", (0, 0), (0.08f, -5), (0.17f, 6), (0.26f, -7), (0.35f, 7), (0.45f, 0))
                .Scale("all", (0.4f, 1, 1), (0.56f, 1.12f, 0.8f), (0.68f, 0.9f, 1.18f), (0.85f, 1.05f, 0.95f), (1.05f, 1, 1))
                .Fade("closed", (OpensAt - 0.01f, 1, Ease.Linear), (OpensAt, 0, Ease.Linear))
                .Scale("opened", (OpensAt - 0.01f, 0, Ease.Linear), (OpensAt, 1, Ease.Linear)),
        ];
    }

    protected override void OnCreate() => Play("idle", loops: true);

    static Image Whole(string picture, string name)
    {
        var part = Part(picture, 64, 118);
        part.Name = name;
        return part;
    }
}
