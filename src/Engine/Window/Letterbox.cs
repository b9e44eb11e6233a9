using System.Numerics;

namespace Trillium.Engine;

/// <summary>Draws the area of the window beside the canvas: a blurred copy of the scene's background.</summary>
sealed class Letterbox
{
    /// <summary>Duration of the cross-fade, and the maximum time by which one frame advances it, in seconds.</summary>
    const float FadeSeconds = 0.8f, MaxStep = 0.1f;
    const float ShadowWidth = 60;
    public static readonly Color WindowColor = "#2F8F6B";
    static readonly Color shadowColor = "#1B403C";
    /// <summary>The backgrounds being shown. During a cross-fade, each is drawn over the previous one.</summary>
    readonly List<ShownBackground> backgrounds = [];
    /// <summary>Drawn over the backgrounds, for example to dim them. Transparent for none.</summary>
    Color canvasFill;

    /// <summary>Whether the cross-fade is finished.</summary>
    public bool IsSettled => backgrounds is [] or [{ Opacity: 1 }];

    /// <summary>Receives the background of the canvas, the colour multiplied with it, and the colour drawn over it. A new background starts a
    /// cross-fade; null keeps the last one.</summary>
    public void Update(Picture? background, Color light, Color newCanvasFill)
    {
        canvasFill = newCanvasFill;
        if (background is null) return;
        if (backgrounds.Count == 0 || backgrounds[^1].Picture != background)
        {
            backgrounds.RemoveAll(shown => shown.Opacity == 0);
            backgrounds.Add(new(background));
        }
        backgrounds[^1].Light = light;
    }

    /// <summary>Ends the cross-fade. Call it while the canvas fills the window, because no letterbox is visible then.</summary>
    public void FinishCrossFade()
    {
        if (backgrounds.Count > 1) backgrounds.RemoveRange(0, backgrounds.Count - 1);
        foreach (var shown in backgrounds) shown.Opacity = 1;
    }

    /// <summary>Fills the window, whose area is given in canvas units.</summary>
    public void Draw(Painter painter, Rect windowArea, double seconds)
    {
        // Stretch the background to the window, so that its sky and ground continue those on the canvas. Make it slightly larger, because its edges
        // are blurred.
        var size = windowArea.Size * 1.08f;
        var backgroundArea = new Rect(windowArea.Center - size / 2, size);
        foreach (var shown in backgrounds)
        {
            // Start the cross-fade when the texture is ready.
            painter.BeginPreload();
            painter.DrawPicture(shown.Picture.LetterboxBackground, backgroundArea, shown.Light);
            if (!painter.EndPreload()) continue;
            // The first background appears at once, because there is nothing to fade from.
            shown.Opacity = backgrounds.Count == 1 ? 1 : MathF.Min(1, shown.Opacity + (float)Math.Min(seconds, MaxStep) / FadeSeconds);
            painter.DrawPicture(shown.Picture.LetterboxBackground, backgroundArea, shown.Light.WithAlpha(shown.Opacity));
        }
        backgrounds.RemoveRange(0, Math.Max(0, backgrounds.FindLastIndex(shown => shown.Opacity == 1)));
        if (canvasFill.A > 0) painter.Fill(windowArea, canvasFill);

        // Draws a shadow on each side of the canvas.
        for (var side = 0; side < 4; side++)
        {
            var corner = new Vector2(side is 1 or 2 ? Canvas.DesignSize.X : 0, side >= 2 ? Canvas.DesignSize.Y : 0);
            painter.Transform = Matrix3x2.CreateRotation(side * MathF.PI / 2) * Matrix3x2.CreateTranslation(corner);
            var length = side % 2 == 0 ? Canvas.DesignSize.X : Canvas.DesignSize.Y;
            painter.Fill(new(0, -ShadowWidth, length, ShadowWidth), shadowColor.WithAlpha(0), shadowColor.WithAlpha(0.5f));
        }
        painter.Transform = Matrix3x2.Identity;
        painter.Fill(new(Vector2.Zero, Canvas.DesignSize), WindowColor);
    }

    /// <summary>A background being shown, with an opacity from 0 to 1.</summary>
    sealed class ShownBackground(Picture picture)
    {
        public Picture Picture => picture;
        public Color Light { get; set; }
        public float Opacity { get; set; }
    }
}
