using Trillium.Engine;

namespace Trillium.Kit;

/// <summary>What a tab of the home screen leads to: the canvas without the bar.</summary>
public abstract class HomePage(string name) : Box(name)
{
    /// <summary>The level, as the player sees it, that brings something new here. A dot on the tab says so until the page was opened.</summary>
    public virtual int? NewsFromLevel => null;

    /// <summary>Whether something waits here to be taken: the dot then stays until it is.</summary>
    public virtual bool HasNews => false;

    /// <summary>How many things wait here, where one can count them: the tab then tells the number.</summary>
    public virtual int Waiting => 0;

    /// <summary>A piece of its own that is heard here; home's unless it has one.</summary>
    public virtual string? Music => null;

    /// <summary>Puts in what can be told before the player comes, so that it can be drawn ahead.</summary>
    public virtual void Fill() { }
    /// <summary>It begins to slide in.</summary>
    public virtual void WillPresent() { }
    /// <summary>It has slid out of sight.</summary>
    public virtual void DidDismiss() { }
}
