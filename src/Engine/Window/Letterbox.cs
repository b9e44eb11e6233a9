using System.Numerics;

namespace Trillium.Engine;

/// <summary>Fills what a window has beside the canvas with the scene itself, out of focus and in the shade.</summary>
sealed class Letterbox
{
    const float FadeSeconds = 0.8f;
    const float ShadowWidth = 60;
    public static readonly Color Ground = "#2F8F6B";
    static readonly Color shade = "#1B403C";
    Picture? scene, formerScene;
    Color light, formerLight, dusk;
    float age;

    /// <summary>Goes over to a new scene, softly, and into the same dusk as the canvas.</summary>
    public void Follow(Picture? seen, Color seenLight, Color veil, double seconds)
    {
        dusk = veil;
        age += (float)seconds / FadeSeconds;
        if (seen is null) return;
        if (seen != scene) (formerScene, formerLight, scene, age) = (scene, light, seen, 0);
        light = seenLight;
    }

    /// <summary>Draws all over the window, whose area is given in canvas units.</summary>
    public void Draw(Painter painter, Rect window)
    {
        if (age < 1) Show(painter, formerScene, formerLight, window, 1);
        Show(painter, scene, light, window, age);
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
