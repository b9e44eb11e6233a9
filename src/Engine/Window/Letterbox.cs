using System.Numerics;

namespace Trillium.Engine;

/// <summary>Fills what a window has beside the canvas with the colours that the scene sends out.</summary>
sealed class Letterbox
{
    /// <summary>A frame that took long must not make it jump.</summary>
    const float FadeSeconds = 0.8f, LongestStep = 0.1f;
    const float ShadowWidth = 60;
    public static readonly Color Ground = "#2F8F6B";
    static readonly Color shade = "#1B403C";
    /// <summary>Those that can be seen or soon will be, each over the one before it.</summary>
    readonly List<Scene> scenes = [];
    Color dusk;

    /// <summary>Whether only the last scene can be seen by now.</summary>
    public bool IsSettled => scenes is [] or [{ Share: 1 }];

    /// <summary>Goes over to a new scene, and into the same dusk as the canvas.</summary>
    public void Follow(Picture? seen, Color light, Color veil)
    {
        dusk = veil;
        if (seen is null) return;
        if (scenes.Count == 0 || scenes[^1].Picture != seen)
        {
            scenes.RemoveAll(scene => scene.Share == 0);
            scenes.Add(new(seen));
        }
        scenes[^1].Light = light;
    }

    /// <summary>Nobody sees it: the next time it begins with the last scene.</summary>
    public void Hide()
    {
        if (scenes.Count > 1) scenes.RemoveRange(0, scenes.Count - 1);
        foreach (var scene in scenes) scene.Share = 1;
    }

    /// <summary>Draws all over the window, whose area is given in canvas units.</summary>
    public void Draw(Painter painter, Rect window, double seconds)
    {
        // Stretched, so that sky lies beside sky and ground beside ground; and a little larger than the window, for its edges are soft.
        var size = window.Size * 1.08f;
        var area = new Rect(window.Center - size / 2, size);
        foreach (var scene in scenes)
        {
            // What is still being made cannot fade in yet.
            painter.BeginRehearsal();
            painter.Picture(scene.Picture.Beside, area, scene.Light);
            if (!painter.EndRehearsal()) continue;
            scene.Share = MathF.Min(1, scene.Share + (float)Math.Min(seconds, LongestStep) / FadeSeconds);
            painter.Picture(scene.Picture.Beside, area, scene.Light.WithAlpha(scene.Share));
        }
        scenes.RemoveRange(0, Math.Max(0, scenes.FindLastIndex(scene => scene.Share == 1)));
        if (dusk.A > 0) painter.Fill(window, dusk);

        // The canvas casts a soft shadow to all sides, here turned to each of them.
        for (var side = 0; side < 4; side++)
        {
            var corner = new Vector2(side is 1 or 2 ? Canvas.DesignSize.X : 0, side >= 2 ? Canvas.DesignSize.Y : 0);
            painter.Place = Matrix3x2.CreateRotation(side * MathF.PI / 2) * Matrix3x2.CreateTranslation(corner);
            var length = side % 2 == 0 ? Canvas.DesignSize.X : Canvas.DesignSize.Y;
            painter.Fill(new(0, -ShadowWidth, length, ShadowWidth), shade.WithAlpha(0), shade.WithAlpha(0.5f));
        }
        painter.Place = Matrix3x2.Identity;
        painter.Fill(new(Vector2.Zero, Canvas.DesignSize), Ground);
    }

    /// <summary>A scene in the light that falls on it, and how much of it shows, from 0 to 1.</summary>
    sealed class Scene(Picture picture)
    {
        public Picture Picture => picture;
        public Color Light { get; set; }
        public float Share { get; set; }
    }
}
