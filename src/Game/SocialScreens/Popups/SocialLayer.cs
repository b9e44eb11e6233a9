using Trillium.Engine;

namespace Trillium.SocialScreens;

/// <summary>A place where players meet: the ranking, the team. It stands in a tab of the home screen or in a popup, and leaves the lowest
/// <see cref="RoomBelow"/> units of the canvas to its host.</summary>
public abstract class SocialLayer : Box
{
    public const float RoomBelow = 200;

    protected SocialLayer(string name) : base(name) => Anchor = Anchor.Fill;

    /// <summary>Stands as it will when it comes into sight, as far as that is known without the cloud.</summary>
    public virtual void Fill() { }

    /// <summary>It begins to come into sight: the time to ask the cloud.</summary>
    public abstract void Open();

    /// <summary>It has gone out of sight.</summary>
    public virtual void Close() { }
}
