using Trillium.Engine;

namespace Trillium.Kit;

/// <summary>A gallery picture of avatars, team badges and flags.</summary>
static class PlayerGallery
{
    public static void Register(Gallery gallery) => gallery.Add("kit-players", CreatePlayers);

    static Sheet CreatePlayers()
    {
        var countries = Countries.I.All;
        var sheet = new Sheet("Players");
        foreach (var line in Portrait.All.Index().Chunk(6))
        {
            sheet.AddLine("", 120, [.. line.Select(portrait =>
            {
                var avatar = new Avatar { Size = new(120, 120) };
                avatar.Show(portrait.Item, countries[portrait.Index * 16].Code);
                return avatar;
            })]);
            sheet.AddLine("", 160, [.. line.Select(portrait => new LargeAvatar(portrait.Item) { Size = new(160, 160) })]);
        }
        sheet.AddLine("", 70, [.. TeamBadge.Ids.Select(id => new Box { Size = new(70, 70), Children = [new TeamBadge(id)] })]);
        foreach (var line in TeamBadge.Ids.Chunk(6))
            sheet.AddLine("", 130, [.. line.Select(id => new Box { Size = new(130, 130), Children = [new TeamBadge(id, isLarge: true)] })]);
        var flags = countries.Select(country => new Box { Size = new(40, 40), Children = [new Flag(country.Code)] });
        foreach (var line in flags.Chunk(24)) sheet.AddLine("", 0, line);
        return sheet;
    }
}
