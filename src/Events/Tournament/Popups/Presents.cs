namespace Trillium.Events;

/// <summary>The present of a place looks in the list as it does when it is opened.</summary>
static class Presents
{
    static readonly (string Picture, string Skin)[] all =
        [("icons/gift-red", "Red_Gift"), ("kit/gift", "Purple_Gift"), ("icons/offer-blue", "Blue_Gift")];

    public static string PictureOf(int place) => Of(place).Picture;
    public static string SkinOf(int place) => Of(place).Skin;

    static (string Picture, string Skin) Of(int place) => all[Math.Min(place, all.Length) - 1];
}
