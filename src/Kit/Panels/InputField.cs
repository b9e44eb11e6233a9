using Trillium.Engine;
using Trillium.Ports;

namespace Trillium.Kit;

/// <summary>A text field with the game's look.</summary>
public class InputField : TextField
{
    readonly Picture background = Picture.Find("kit/field"), focusedBackground = Picture.Find("kit/field-chosen");

    public InputField(string prompt) : base(prompt)
    {
        Size = new(600, 96);
        Padding = new(36, 16);
        (Style, Placeholder, PlaceholderStyle) = (Look.Text, prompt, Look.Text with { Top = Look.Ink.WithAlpha(0.45f) });
    }

    protected override string Clipboard
    {
        get => Game.Find<IClipboard>()?.Text ?? base.Clipboard;
        set
        {
            base.Clipboard = value;
            if (Game.Find<IClipboard>() is { } systemClipboard) systemClipboard.Text = value;
        }
    }

    protected override void Draw(Painter painter)
    {
        painter.DrawPicture(IsEditing ? focusedBackground : background, Area, Tint);
        base.Draw(painter);
    }
}
