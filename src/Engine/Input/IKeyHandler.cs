namespace Trillium.Engine;

/// <summary>Receives the keyboard input while it has the focus.</summary>
public interface IKeyHandler
{
    /// <summary>Removes the keys and the text that it handles from the frame's input. The game handles the rest.</summary>
    void HandleKeys(FrameInput input);
}
