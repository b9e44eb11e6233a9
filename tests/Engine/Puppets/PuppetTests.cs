using Trillium.Engine;

namespace Trillium.Tests;

/// <summary>Tests puppets: pictures whose parts are moved by animations.</summary>
public sealed class PuppetTests
{
    readonly InputSimulator input = new(new Game());
    readonly Visual lid = new("lid") { Y = 10 };
    readonly Visual coin = new("coin");
    readonly List<string> finishedAnimations = [];
    readonly Puppet chest;

    public PuppetTests()
    {
        chest = new()
        {
            Children = [lid, coin],
            Animations =
            [
                new AnimationClip("open", 1).Move("lid", (0, 0, 0), (1, 0, -20, Ease.Linear)).Move("a part it lacks", (0, 0)),
                new AnimationClip("shine", 0.5f).Turn("coin", (0, 0), (0.5f, 90, Ease.Linear)),
            ],
        };
        chest.Finished += finishedAnimations.Add;
        Game.Current.Root.Add(new Canvas { Children = [chest] });
        input.Wait();
    }

    [Fact]
    public void Animation_plays_once_and_reports_its_end()
    {
        Assert.Equal(1, chest.Play("open"));
        input.Wait(0.5f);
        Assert.Equal(0, lid.Y, 0.5f);
        Assert.Empty(finishedAnimations);
        input.Wait(0.6f);
        Assert.Equal(-10, lid.Y);
        Assert.Equal(["open"], finishedAnimations);
        chest.Reset();
        Assert.Equal(10, lid.Y);
    }

    [Fact]
    public void Second_animation_loops_on_its_own_track()
    {
        chest.Play("open");
        chest.Play("shine", loops: true, track: 1, startSeconds: 0.25f);
        Assert.Equal(45, coin.Rotation);
        input.Wait(0.75f);
        Assert.Equal(-5, lid.Y, 0.5f);
        Assert.Equal(0, coin.Rotation % 90, 4f);
        input.Wait(1);
        Assert.Equal(["open"], finishedAnimations);
    }

    [Fact]
    public void Next_animation_can_be_started_when_the_last_one_reports_its_end()
    {
        chest.Finished += _ => chest.Play("open");
        chest.Play("open");
        input.Wait(1.5f);
        Assert.Equal(0, lid.Y, 0.7f);
        Assert.Single(finishedAnimations);
    }

    [Fact]
    public void Puppet_stands_still_at_speed_0_and_an_unknown_animation_has_length_0()
    {
        chest.Play("open");
        chest.Speed = 0;
        input.Wait(2);
        Assert.Equal(10, lid.Y);
        Assert.Equal(0, chest.Play("dance"));
        Assert.Empty(finishedAnimations);
    }
}
