using Trillium.Engine;

namespace Trillium.Kit;

/// <summary>A page of the home screen, such as the shop. The tab bar covers its lower edge.</summary>
public abstract class HomePage(string name) : Box(name)
{
    /// <summary>The level, from 1, that unlocks something new on this page. From that level on, the tab shows a dot until the player opens the page.
    /// Null if there is none.</summary>
    public virtual int? NewContentLevel => null;

    /// <summary>Whether something can be claimed here. The tab then shows a dot, unless it shows a badge.</summary>
    public virtual bool HasClaimableItem => false;

    /// <summary>Number on the tab's badge; 0 for none.</summary>
    public virtual int BadgeCount => 0;

    /// <summary>Name of the music on this page; null for the music of the home screen.</summary>
    public virtual string? Music => null;

    /// <summary>Adds the content that is known before the page is opened, so that it can be drawn in advance.</summary>
    public virtual void PrepareContent() { }
    /// <summary>Called before the page slides in.</summary>
    public virtual void WillPresent() { }
    /// <summary>Called when the page is out of sight.</summary>
    public virtual void DidDismiss() { }
}
