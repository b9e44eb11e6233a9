using Trillium.Engine;

namespace Trillium.Kit;

/// <summary>The content of a home screen tab: the canvas without the tab bar.</summary>
public abstract class HomePage(string name) : Box(name)
{
    /// <summary>Level, from 1, that adds something new to this page. The tab shows a dot until the page has been opened.</summary>
    public virtual int? NewContentLevel => null;

    /// <summary>Whether something can be claimed here. The tab shows a dot as long as this is true.</summary>
    public virtual bool HasNews => false;

    /// <summary>Number on the tab's badge; 0 for none.</summary>
    public virtual int BadgeCount => 0;

    /// <summary>Music of this page; null for that of the home screen.</summary>
    public virtual string? Music => null;

    /// <summary>Adds the content that is known before the page is opened, so that it can be drawn in advance.</summary>
    public virtual void PrepareContent() { }
    /// <summary>Called when the page begins to slide in.</summary>
    public virtual void WillPresent() { }
    /// <summary>Called when the page is out of sight.</summary>
    public virtual void DidDismiss() { }
}
