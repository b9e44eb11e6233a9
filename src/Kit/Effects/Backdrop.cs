using Trillium.Engine;

namespace Trillium.Kit;

/// <summary>One of the places in which the game plays, over the whole canvas, with what drifts through its air.</summary>
public class Backdrop(string scene) : Skin($"scenes/{scene}")
{
    const float Lead = 16;

    Box? life;

    /// <summary>Whether nothing moves in it.</summary>
    public bool IsStill { get; init; }

    /// <summary>Setting it goes to another place.</summary>
    public string Scene
    {
        get;
        set
        {
            if (field == value) return;
            field = value;
            Picture = Picture.Find($"scenes/{value}");
            Breathe();
        }
    } = scene;

    protected override void OnCreate() => Breathe();

    void Breathe()
    {
        life?.Destroy();
        if (IsStill) return;
        life = Add(new Box("life") { Anchor = Anchor.Fill, Children = [.. Air.LightsOf(Scene), .. Air.VisitorsOf(Scene)] });
        if (Air.Of(Scene) is { Length: > 0 } sprays) life.Add(new Particles(sprays) { Lead = Lead });
    }
}
