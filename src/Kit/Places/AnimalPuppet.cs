using System.Numerics;
using Trillium.Engine;

namespace Trillium.Kit;

/// <summary>The animated animal of a background scene, which reacts to matches, wins and losses.</summary>
public sealed class AnimalPuppet : Puppet
{
    const float Side = 320, FloorY = 300;
    const float BlinkTime = 0.12f;

    readonly string drawing;
    readonly Image eyes, shadow;
    readonly ActivityMachine activities;

    enum Activity { Rest, LookUp, Leap, Droop, LeapIn, Cheer }

    public AnimalPuppet(Animal animal) : base(animal.Name)
    {
        drawing = $"scenes/animals/{animal.Name}";
        (Anchor, Size, Pivot, Zoom) = (Anchor.TopLeft, new(Side, Side), new(0.5f, FloorY / Side), animal.Zoom);
        var feet = new Vector2(Side / 2, FloorY);
        Children =
        [
            Group("way", feet,
                shadow = Part("shadow", feet),
                Group("all", feet,
                    Part("tail", animal.Tail), Part("body", feet), Part("left-paw", animal.LeftPaw), Part("right-paw", animal.RightPaw),
                    Group("head", animal.Neck,
                        Part("left-ear", animal.LeftEar), Part("right-ear", animal.RightEar), Part("face", animal.Neck),
                        eyes = Part("eyes", animal.Neck)))),
            activities = new(this),
        ];
        Animations =
        [
            CreateBreathing(), CreateLookingUp(), CreateLeaping(animal.CheerAngles),
            CreateDrooping(), CreateLeapingIn(animal.CheerAngles), CreateCheering(animal.CheerAngles),
        ];
    }

    /// <summary>Whether the animal's shadow on the ground is visible.</summary>
    public bool HasShadow { init => shadow.Active = value; }

    public void React(AnimalMood mood) => activities.Enter(mood switch
    {
        AnimalMood.Triple => Activity.LookUp,
        AnimalMood.Won => Activity.Leap,
        AnimalMood.Lost => Activity.Droop,
        _ => Activity.Rest,
    });

    /// <summary>Lets the animal jump in from below and cheer until its next reaction.</summary>
    public void LeapInCheering() => activities.Enter(Activity.LeapIn);

    /// <summary>Loads the other pictures of the eyes in advance: otherwise a blink would be over before its picture is ready.</summary>
    protected override void OnCreate()
    {
        base.OnCreate();
        Game.Find<Window>()?.Preload(new[] { "eyes-shut", "eyes-wide", "eyes-glad", "eyes-sad" }.Select(FindPartPicture), Zoom);
    }

    Picture FindPartPicture(string part) => Picture.Find($"{drawing}#{part}");

    void SetEyes(string part) => eyes.Picture = FindPartPicture(part);

    /// <summary>Plays an animation once or repeatedly, together with the breathing animation.</summary>
    IEnumerator<Wait> Perform(string animation, string eyesPart, bool loops = false)
    {
        if (!IsPlaying()) Play("breathe", loops: true);
        Play(animation, loops, track: 1);
        SetEyes(eyesPart);
        yield return Wait.Until(() => !IsPlaying(track: 1));
    }

    /// <summary>Lowers the animal's head and stops its breathing animation until the next activity.</summary>
    IEnumerator<Wait> HangHead()
    {
        Stop();
        Play("droop", track: 1);
        SetEyes("eyes-sad");
        yield break;
    }

    /// <summary>Lets the animal breathe and blink.</summary>
    IEnumerator<Wait> Idle()
    {
        if (!IsPlaying()) Play("breathe", loops: true);
        Stop(track: 1);
        while (true)
        {
            SetEyes("eyes");
            yield return Wait.Seconds(float.Lerp(3, 6, Game.Random.NextSingle()));
            SetEyes("eyes-shut");
            yield return Wait.Seconds(BlinkTime);
        }
    }

    sealed class ActivityMachine(AnimalPuppet animal) : AbstractStateMachine<Activity>
    {
        protected override StateCase<Activity> GetCase(Activity state) => state switch
        {
            Activity.LookUp => new(animal.Perform("look up", "eyes-wide"), Activity.Rest),
            Activity.Leap => new(animal.Perform("leap", "eyes-glad"), Activity.Rest),
            Activity.Droop => new(animal.HangHead()),
            Activity.LeapIn => new(animal.Perform("leap in", "eyes-glad"), Activity.Cheer),
            Activity.Cheer => new(animal.Perform("cheer", "eyes-glad", loops: true)),
            _ => new(animal.Idle()),
        };
    }

    static Anchor GetAnchor(Vector2 point) => Anchor.At(point.X / Side, point.Y / Side);

    /// <summary>Creates a part of the animal that turns about a point of the drawing.</summary>
    Image Part(string name, Vector2 hinge) => new($"{drawing}#{name}") { Name = name, Anchor = GetAnchor(hinge), Pivot = GetAnchor(hinge).Min };

    /// <summary>Creates a group of parts that move together.</summary>
    static Box Group(string name, Vector2 hinge, params Box[] parts) => new(name)
    {
        Anchor = GetAnchor(hinge), Pivot = GetAnchor(hinge).Min, Size = new(Side, Side), Children = parts,
    };

    static AnimationClip CreateBreathing() => new AnimationClip("breathe", 3.2f)
        .Scale("body", (0, 1, 1), (1.6f, 1.015f, 0.985f), (3.2f, 1, 1))
        .Move("head", (0, 0, 0), (1.6f, 0, 2.5f), (3.2f, 0, 0))
        .Turn("tail", (0, 0), (0.8f, 3), (2.4f, -3), (3.2f, 0));

    static AnimationClip CreateLookingUp() => new AnimationClip("look up", 1.15f)
        .Move("head", (0, 0, 0), (0.25f, -3, -9, Ease.OutBack), (0.9f, -3, -9), (1.15f, 0, 0))
        .Turn("head", (0, 0), (0.25f, -7, Ease.OutBack), (0.9f, -7), (1.15f, 0))
        .Scale("body", (0, 1, 1), (0.25f, 0.98f, 1.03f, Ease.OutBack), (0.9f, 0.98f, 1.03f), (1.15f, 1, 1))
        .Turn("left-ear", (0, 0), (0.3f, 10, Ease.OutBack), (0.9f, 10), (1.15f, 0))
        .Turn("right-ear", (0, 0), (0.34f, -10, Ease.OutBack), (0.9f, -10), (1.15f, 0));

    /// <summary>Creates an animation of three jumps: forward, on the spot, and back.</summary>
    static AnimationClip CreateLeaping(Vector2 pawAngles)
    {
        var clip = new AnimationClip("leap", 2.1f)
            .Move("way", (0.12f, 0, 0), (0.57f, -130, -110, Ease.InOutSine), (1.5f, -130, -110), (1.9f, 0, 0))
            .Scale("way", (0.12f, 1), (0.57f, 1.6f), (1.5f, 1.6f), (1.9f, 1))
            .Turn("left-paw", (0.1f, 0), (0.3f, pawAngles.X, Ease.OutBack), (1.7f, pawAngles.X), (1.95f, 0))
            .Turn("right-paw", (0.1f, 0), (0.3f, pawAngles.Y, Ease.OutBack), (1.7f, pawAngles.Y), (1.95f, 0))
            .Turn("tail", (0, 0), (0.3f, 14), (0.6f, -10), (0.9f, 14), (1.2f, -10), (1.5f, 14), (1.9f, 0));
        List<Keyframe> positions = [(0, 0, 0)], scales = [(0, 1, 1)], leftEar = [(0, 0)], rightEar = [(0, 0)], shadowScales = [(0, 1)];
        var start = 0f;
        foreach (var (height, seconds) in new[] { (120f, 0.62f), (165f, 0.76f), (90f, 0.56f) })
        {
            float takeoff = start + 0.12f, peak = start + seconds * 0.55f, landing = start + seconds * 0.92f, end = start + seconds;
            positions.AddRange([(takeoff, 0, 0), (peak, 0, -height, Ease.OutQuad), (landing, 0, 0, Ease.InQuad)]);
            scales.AddRange([(takeoff, 1.1f, 0.84f), (takeoff + 0.1f, 0.93f, 1.1f), (peak, 1, 1), (landing, 0.96f, 1.05f), (end, 1.08f, 0.88f)]);
            leftEar.AddRange([(takeoff, 6), (peak, -14), (landing, 16), (end, -8)]);
            rightEar.AddRange([(takeoff, -6), (peak, 14), (landing, -16), (end, 8)]);
            shadowScales.AddRange([(takeoff, 1.05f), (peak, 0.6f, Ease.OutQuad), (landing, 1.05f, Ease.InQuad)]);
            start = end;
        }
        scales.Add((2.1f, 1, 1));
        leftEar.Add((2.1f, 0));
        rightEar.Add((2.1f, 0));
        return clip.Move("all", [.. positions]).Scale("all", [.. scales]).Turn("left-ear", [.. leftEar]).Turn("right-ear", [.. rightEar])
            .Scale("shadow", [.. shadowScales]);
    }

    /// <summary>Creates a jump from below that ends in the first pose of the cheering animation.</summary>
    static AnimationClip CreateLeapingIn(Vector2 pawAngles) => new AnimationClip("leap in", 0.62f)
        .Move("all", (0, 0, 420), (0.4f, 0, -70, Ease.OutQuad), (0.62f, 0, 0, Ease.InQuad))
        .Scale("all", (0, 0.9f, 1.12f), (0.4f, 1, 1), (0.56f, 0.95f, 1.07f), (0.62f, 1.1f, 0.88f))
        .Turn("left-paw", (0.25f, 0), (0.62f, pawAngles.X)).Scale("left-paw", (0.25f, 1), (0.62f, 1.3f))
        .Turn("right-paw", (0.25f, 0), (0.62f, pawAngles.Y)).Scale("right-paw", (0.25f, 1), (0.62f, 1.3f))
        .Scale("shadow", (0, 0), (0.3f, 0), (0.62f, 1, Ease.InQuad));

    /// <summary>Creates an animation of small hops on the spot, with both paws in the air.</summary>
    static AnimationClip CreateCheering(Vector2 pawAngles) => new AnimationClip("cheer", 0.7f)
        .Move("all", (0.12f, 0, 0), (0.36f, 0, -24, Ease.OutQuad), (0.58f, 0, 0, Ease.InQuad))
        .Scale("all", (0, 1.1f, 0.88f), (0.18f, 0.96f, 1.05f), (0.36f, 1, 1), (0.58f, 0.97f, 1.03f), (0.7f, 1.1f, 0.88f))
        .Scale("shadow", (0.12f, 1), (0.36f, 0.86f, Ease.OutQuad), (0.58f, 1, Ease.InQuad))
        .Turn("left-paw", (0, pawAngles.X), (0.35f, pawAngles.X * 0.86f), (0.7f, pawAngles.X)).Scale("left-paw", (0, 1.3f))
        .Turn("right-paw", (0, pawAngles.Y), (0.35f, pawAngles.Y * 0.86f), (0.7f, pawAngles.Y)).Scale("right-paw", (0, 1.3f))
        .Turn("left-ear", (0, 6), (0.36f, -10), (0.62f, 12), (0.7f, 6)).Turn("right-ear", (0, -6), (0.36f, 10), (0.62f, -12), (0.7f, -6))
        .Turn("tail", (0, 12), (0.35f, -10), (0.7f, 12));

    static AnimationClip CreateDrooping() => new AnimationClip("droop", 0.5f)
        .Move("head", (0, 0, 0), (0.5f, -4, 20, Ease.OutQuad))
        .Turn("head", (0, 0), (0.5f, 6, Ease.OutQuad))
        .Scale("body", (0, 1, 1), (0.5f, 1.04f, 0.93f, Ease.OutQuad))
        .Turn("left-ear", (0, 0), (0.5f, -38, Ease.OutQuad))
        .Turn("right-ear", (0, 0), (0.5f, 38, Ease.OutQuad));
}
