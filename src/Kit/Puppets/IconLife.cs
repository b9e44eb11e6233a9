using Trillium.Engine;

namespace Trillium.Kit;

/// <summary>Lets the icon that it stands on breathe, and every few seconds do something that catches the eye.</summary>
public sealed class IconLife : Node
{
    const int LeastPause = 2, MostPause = 4;

    /// <summary>Gives life to an icon of the kit.</summary>
    public static IconPuppet Wake(IconPuppet icon)
    {
        icon.Add(new IconLife());
        return icon;
    }

    protected override void OnStart() => Run(Live((Puppet)Parent!));

    IEnumerator<Wait> Live(Puppet icon)
    {
        var canvas = Above<Canvas>()!;
        while (true)
        {
            icon.Play("idle", loops: true);
            yield return Wait.Seconds(LeastPause + (MostPause - LeastPause) * Game.Random.NextSingle());
            yield return Wait.Until(() => canvas.IsShown);
            yield return Wait.Seconds(icon.Play("action"));
        }
    }
}
