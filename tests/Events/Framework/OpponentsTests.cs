using Trillium.Engine;
using Trillium.Events;
using Trillium.Kit;

namespace Trillium.Tests;

public sealed class OpponentsTests
{
    public OpponentsTests() => _ = new Game { Random = new(7) };

    [Theory]
    [InlineData(0, 0)]
    [InlineData(29, 29)]
    [InlineData(10_000, 4945)]
    public void No_two_opponents_share_a_name(int requestedCount, int expectedCount)
    {
        var opponents = SocialAdapter.GetFakeUsers(requestedCount);
        Assert.Equal(expectedCount, opponents.DistinctBy(user => user.DisplayName).Count());
        Assert.Equal(expectedCount, opponents.Count);
        Assert.All(opponents, user => Assert.Equal(user.Country, Countries.I.Find(user.Country).Code));
    }

    [Fact]
    public void Every_country_has_a_flag()
    {
        Assert.Equal(180, Countries.I.All.Count);
        Assert.All(Countries.I.All, country => Assert.True(File.Exists($"{Content.Folder}/art/{country.Flag}.svg"), country.Name));
    }

    [Theory]
    [InlineData("NZ", "flags/nz")]
    [InlineData("", "flags/oth")]
    [InlineData("../kit/coin", "flags/oth")]
    public void Flag_shows_the_country_or_a_globe_for_an_unknown_code(string code, string flag) => Assert.Equal(flag, new Flag(code).Picture.Name);
}
