using Trillium.Kit;

namespace Trillium.Tests;

/// <summary>A newer version of the game may add portraits and badges, but players must recognize each other and their teams.</summary>
public sealed class PlayerPictureTests
{
    [Theory]
    [InlineData("Hope", "hedgehog")]
    [InlineData("Ada", "frog")]
    [InlineData("Olga", "raccoon")]
    public void Player_without_a_portrait_keeps_the_one_that_depends_on_the_name(string name, string animal) =>
        Assert.Equal(animal, Portrait.FromName(name).Animal);

    [Theory]
    [InlineData("0", "teams/fox")]
    [InlineData("5", "teams/flower")]
    [InlineData("11", "teams/crown")]
    public void Team_keeps_its_badge(string id, string picture) => Assert.Equal(picture, new TeamBadge(id).Picture.Name);
}
