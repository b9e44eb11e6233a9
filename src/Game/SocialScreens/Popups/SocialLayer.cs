using Trillium.Engine;

namespace Trillium.SocialScreens;

/// <summary>The page with the rankings or the team, shown as a tab of the home screen or in a popup.</summary>
public abstract class SocialLayer : Box
{
    /// <summary>Approximate height of the space for the tabs or the back button.</summary>
    public const float SpaceBelow = 200;

    protected SocialLayer(string name) : base(name) => Anchor = Anchor.Fill;

    /// <summary>Shows what is known without the cloud, so that the layer can be prepared before it becomes visible.</summary>
    public virtual void Prefill() { }

    /// <summary>Called when the layer becomes visible. Loads data from the cloud.</summary>
    public abstract void Open();

    /// <summary>Called when the layer is closed.</summary>
    public virtual void Close() { }
}
