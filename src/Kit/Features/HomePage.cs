using Trillium.Engine;

namespace Trillium.Kit;

/// <summary>A page of the home screen, such as the shop. The tab bar covers its lower edge.</summary>
public abstract class HomePage(string name) : Box(name)
{
    /// <summary>Level from which a dot on the tab announces something new on this page; null for none.</summary>
    public virtual int? NewContentLevel => null;

    /// <summary>Whether something can be claimed here.</summary>
    public virtual bool HasClaimableItem => false;

    /// <summary>Number on the tab's badge; 0 for none.</summary>
    public virtual int BadgeCount => 0;

    /// <summary>Name of the music on this page; null for the music of the home screen.</summary>
    public virtual string? Music => null;

    /// <summary>Adds the content that is known before the page is opened, so that it can be drawn in advance. May be called repeatedly.</summary>
    public virtual void PrepareContent() { }
    /// <summary>Called before the page slides in.</summary>
    public virtual void WillPresent() { }
    /// <summary>Called when the page is out of sight.</summary>
    public virtual void DidDismiss() { }
}
