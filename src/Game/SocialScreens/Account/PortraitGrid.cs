using System.Numerics;
using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.SocialScreens;

/// <summary>Shows a portrait of each animal, and the chosen one in a golden frame.</summary>
sealed class PortraitGrid : Box
{
    const int Columns = 6;

    static readonly Vector2 spacing = new(138, 147.6f);

    readonly Image goldenFrame;
    readonly Dictionary<string, Vector2> positions = [];

    public PortraitGrid(Portrait chosen) : base("portraits")
    {
        Size = spacing * new Vector2(Columns, 2);
        foreach (var (i, portrait) in Portrait.All.Index())
        {
            var position = positions[portrait.Animal] = spacing * new Vector2(i % Columns - (Columns - 1) / 2f, i / Columns + 0.5f);
            Add(new Control(portrait.Animal)
            {
                Position = position, Size = new(116, 116), OnClick = () => Choose(portrait),
                Children =
                [
                    new Icon($"kit/portrait-{portrait.Background.Name}"),
                    new Box { Anchor = Anchor.Center, Y = -1, Size = new(90, 90), Children = [new Icon(portrait.Picture)] },
                    new PressEffect(),
                ],
            });
        }
        goldenFrame = Add(new Image("kit/portrait-frame") { Size = new(152, 156) });
        Mark(chosen);
    }

    public event Action<Portrait>? Chosen;

    void Choose(Portrait portrait)
    {
        Mark(portrait);
        Chosen?.Invoke(portrait);
    }

    void Mark(Portrait portrait) => goldenFrame.Position = positions[portrait.Animal] + new Vector2(0, 2);
}
