namespace Trillium.Kit;

/// <summary>What covers the change between two full screens.</summary>
public interface IScreenTransition
{
    /// <summary>Covers the screen, calls <paramref name="change"/> when nothing is seen of it, and opens again.</summary>
    void Play(Action change);

    /// <summary>Whether the cover still lies over the new screen.</summary>
    bool IsPlaying { get; }

    /// <summary>Whether nothing of the new screen can be seen yet.</summary>
    bool IsClosed { get; }
}
