namespace Trillium.Engine;

/// <summary>Something that is being written in.</summary>
public interface IKeyTaker
{
    /// <summary>Takes typed text and keys out of the frame's signals; what it leaves the game gets.</summary>
    void Take(FrameInput signals);
}
