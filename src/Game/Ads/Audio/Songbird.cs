using System.Numerics;
using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Ads;

/// <summary>Plays an audio ad: a bird lands at the top of the screen, sings and flies away. A tap makes it leave early.</summary>
sealed class Songbird : Canvas
{
    const float FlightTime = 0.9f, BeatTime = 0.45f;
    static readonly Vector2 perch = new(258, 74);

    static readonly Emitter noteEmitter = new("ads/note")
    {
        PerSecond = 1.6f, Lifetime = 1.8f, Angle = (-70, -40), Speed = (50, 90), Sway = (6, 14), Size = (30, 46), FadeIn = 0.1f, FadeOut = 0.5f,
        Tints = ["#7A55B5", "#F27C9B", "#2F8F6B"],
    };

    readonly Control bird;
    Voice? song;
    bool isLeaving;

    public Songbird() : base("Songbird")
    {
        Layer = Layers.Banner;
        Children = [bird = new() { Size = new(120, 120), OnClick = FlyAway, Children = [new Skin("ads/songbird")] }];
    }

    public void FlyAway()
    {
        if (isLeaving) return;
        isLeaving = true;
        song?.Stop(FlightTime);
        bird.KillTweens();
        bird.TurnTo(-20, 0.2f);
        bird.MoveTo(new(700, -200), FlightTime).With(Ease.InQuad).Then(() => Destroy());
    }

    protected override void OnCreate() => Run(Sing());

    IEnumerator<Wait> Sing()
    {
        bird.Position = new(-720, -160);
        bird.Rotation = 15;
        bird.TurnTo(0, FlightTime);
        yield return bird.MoveTo(perch, FlightTime).With(Ease.OutQuad);
        if (isLeaving) yield break;
        song = Sounds.I.Play("AudioAd");
        var noteParticles = bird.Add(new Particles(noteEmitter) { Position = new(34, -34) });
        bird.ScaleTo(new Vector2(1.06f, 0.94f), BeatTime).With(Ease.InOutSine).Forever().PingPong();
        yield return Wait.Seconds(Math.Max(3, (float)(song?.Clip.Seconds ?? 0)));
        noteParticles.Stop();
        FlyAway();
    }
}
