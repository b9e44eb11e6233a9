using System.Numerics;

namespace Trillium.Engine;

/// <summary>Draws the area of the window beside the canvas, in the colours of the scene.</summary>
sealed class Letterbox
{
    /// <summary>Duration of the cross-fade, and the maximum step in a slow frame, in seconds.</summary>
    const float FadeSeconds = 0.8f, MaxStep = 0.1f;
    const float ShadowWidth = 60;
    public static readonly Color WindowColor = "#2F8F6B";
    static readonly Color shadowColor = "#1B403C";
    /// <summary>The scenes being shown, each drawn over the previous one.</summary>
    readonly List<Scene> scenes = [];
    Color canvasFill;

    /// <summary>Whether the cross-fade is finished.</summary>
    public bool IsSettled => scenes is [] or [{ Opacity: 1 }];

    /// <summary>Starts a cross-fade if the background has changed. Takes over the light of the canvas, and the colour that fills it.</summary>
    public void Update(Picture? background, Color light, Color newCanvasFill)
    {
        canvasFill = newCanvasFill;
        if (background is null) return;
        if (scenes.Count == 0 || scenes[^1].Picture != background)
        {
            scenes.RemoveAll(scene => scene.Opacity == 0);
            scenes.Add(new(background));
        }
        scenes[^1].Light = light;
    }

    /// <summary>Call it while the canvas fills the window. Ends the cross-fade.</summary>
    public void Hide()
    {
        if (scenes.Count > 1) scenes.RemoveRange(0, scenes.Count - 1);
        foreach (var scene in scenes) scene.Opacity = 1;
    }

    /// <summary>Fills the window, whose area is given in canvas units.</summary>
    public void Draw(Painter painter, Rect window, double seconds)
    {
        // Stretched to the window, so that sky is beside sky and ground beside ground. Slightly larger, because its edges are blurred.
        var size = window.Size * 1.08f;
        var area = new Rect(window.Center - size / 2, size);
        foreach (var scene in scenes)
        {
            // Start the cross-fade when the texture is ready.
            painter.BeginPreload();
            painter.DrawPicture(scene.Picture.LetterboxBackground, area, scene.Light);
            if (!painter.EndPreload()) continue;
            // The first scene appears at once, because there is nothing to fade from.
            scene.Opacity = scenes.Count == 1 ? 1 : MathF.Min(1, scene.Opacity + (float)Math.Min(seconds, MaxStep) / FadeSeconds);
            painter.DrawPicture(scene.Picture.LetterboxBackground, area, scene.Light.WithAlpha(scene.Opacity));
        }
        scenes.RemoveRange(0, Math.Max(0, scenes.FindLastIndex(scene => scene.Opacity == 1)));
        if (canvasFill.A > 0) painter.Fill(window, canvasFill);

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

    /// <summary>The background of a scene, its light, and its opacity from 0 to 1.</summary>
    sealed class Scene(Picture picture)
    {
        public Picture Picture => picture;
        public Color Light { get; set; }
        public float Opacity { get; set; }
    }
}
