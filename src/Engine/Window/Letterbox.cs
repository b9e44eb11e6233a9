using System.Numerics;

namespace Trillium.Engine;

/// <summary>Fills what a window has beside the canvas with the colours that the scene sends out.</summary>
sealed class Letterbox
{
    const float FadeSeconds = 0.8f;
    const float ShadowWidth = 60;
    public static readonly Color Ground = "#2F8F6B";
    static readonly Color shade = "#1B403C";
    Picture? scene, formerScene;
    Color light, formerLight, dusk;
    /// <summary>From 0 to 1, how far it has gone over to the scene.</summary>
    float share = 1;

    /// <summary>Whether it has gone over to the last scene, if it can be seen at all.</summary>
    public bool IsSettled { get; private set; } = true;

    /// <summary>Goes over to a new scene, softly, and into the same dusk as the canvas.</summary>
    public void Follow(Picture? seen, Color seenLight, Color veil, double seconds)
    {
        dusk = veil;
        share = MathF.Min(1, share + (float)seconds / FadeSeconds);
        IsSettled = share == 1;
        if (seen is null) return;
        // A scene that has begun to show comes wholly before the next one does.
        if (seen != scene && share is 0 or 1)
        {
            if (share == 1) (formerScene, formerLight) = (scene, light);
            (scene, share, IsSettled) = (seen, 0, false);
        }
        if (seen == scene) light = seenLight;
    }

    /// <summary>Draws all over the window, whose area is given in canvas units.</summary>
    public void Draw(Painter painter, Rect window)
    {
        painter.BeginRehearsal();
        Show(painter, scene, light, window, 1);
        // What is still being made cannot fade in yet.
        if (!painter.EndRehearsal()) share = 0;
        if (share < 1) Show(painter, formerScene, formerLight, window, 1);
        Show(painter, scene, light, window, share);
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

    static void Show(Painter painter, Picture? picture, Color light, Rect window, float alpha)
    {
        if (picture is null) return;
        // Stretched, so that sky lies beside sky and ground beside ground; and a little larger than the window, for its edges are soft.
        var size = window.Size * 1.08f;
        painter.Picture(picture.Beside, new(window.Center - size / 2, size), light.WithAlpha(alpha));
    }
}
