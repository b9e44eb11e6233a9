using System.Collections.Concurrent;
using System.Runtime.InteropServices;

namespace Trillium.Engine;

/// <summary>The running whole: the tree, its clocks, its services. Without a window it runs just the same, as fast as it is asked to.</summary>
public sealed class Game
{
    [ThreadStatic] static Game? current;

    readonly ConcurrentQueue<Action> answers = new();
    readonly Dictionary<Type, object> services = [];
    readonly CanvasRenderer renderer = new();
    readonly List<Node> starts = [];
    readonly List<Node> dying = [];
    readonly List<Node> stepping = [];
    readonly List<LayoutBox> arranging = [];
    readonly FrameInput silence = new();
    bool isTreeChanged = true;
    Node? scene;
    Game? guest;
    bool isGuestLeaving;
    bool isMovingFast;
    SceneLoad? loading;
    Func<Game>? successor;

    public Game()
    {
        current = this;
        Pointers = new(renderer);
        Scope = new("Game");
        Root = new("Root");
        Lasting = new("Lasting");
        Root.Activate();
        Root.Add(Lasting);
    }

    /// <summary>The game of this thread; the static doors of all services lead through it.</summary>
    public static Game Current => current ?? throw new InvalidOperationException("No game was made on this thread");

    public Clock Clock { get; } = new();
    public Tweens Tweens { get; } = new();
    /// <summary>The device's own date and monotonic time; tests set one of their own.</summary>
    public TimeProvider Time { get; set; } = new DeviceClock();
    public Random Random { get; set; } = new();
    public Pointers Pointers { get; }
    public FrameInput FrameInput { get; private set; } = new();
    /// <summary>Ends with the game.</summary>
    public Scope Scope { get; }
    public Node Root { get; }
    /// <summary>What stands here outlives changes of scene.</summary>
    public Node Lasting { get; }
    internal Routines Routines { get; } = new();

    /// <summary>What the mouse is over, here or in the guest's play.</summary>
    public Control? Hovered => guest is null ? Pointers.Hovered : guest.Hovered;

    /// <summary>Whether anything moves but what always does: a flight, a popup that opens, a scene on its way. While nothing does, few frames
    /// are enough.</summary>
    internal bool IsBusy => guest?.IsBusy ?? (isMovingFast || Tweens.IsBusy || loading is { IsDone: false, Error: null });

    /// <summary>Asked on every frame's keys before the game sees them: the text field that is being written in.</summary>
    public IKeyTaker? Focus { get; set; }

    /// <summary>The back key went down in this frame and nobody has used it up.</summary>
    public bool IsBackPressed { get; private set; }

    /// <summary>The game that was built in its place, once it has given way. Whoever steps this one steps that one from then on.</summary>
    public Game? Successor { get; private set; }

    /// <summary>The game was put aside (true) or comes back (false): minimised, or behind a full-screen ad.</summary>
    public event Action<bool>? Paused;

    /// <summary>One frame. Draws it too when there is something to draw with.</summary>
    public void Step(double seconds, FrameInput? signals = null, Painter? painter = null)
    {
        var former = current;
        current = this;
        try
        {
            if (guest is null) Play(seconds, signals ?? silence);
            else guest.Step(seconds, signals);
            if (isGuestLeaving) Return();
            if (painter is not null) Draw(painter);
            DestroyNodes();
            if (successor is not null) End();
        }
        finally
        {
            current = former == this && Successor is not null ? Successor : former;
        }
    }

    /// <summary>Calls back on the main thread at the start of a coming frame. May be called from any thread.</summary>
    public void Post(Action answer) => answers.Enqueue(answer);

    public void Pause(bool isAside)
    {
        if (guest is not null)
        {
            // Behind a guest it is aside already, so this concerns the guest alone.
            guest.Pause(isAside);
            return;
        }
        Guard.Tell("A listener to pauses", Paused, told => told(isAside));
    }

    /// <summary>The window was closed. A guest leaves at once, so that the game still hears how that ended, and everything is saved.</summary>
    public void Close()
    {
        Resume();
        // The guest goes at the end of the first frame, and what it has told is heard in the next.
        Step(0);
        Step(0);
        Pause(true);
    }

    /// <summary>Ends with this frame; what is built then goes on in its place.</summary>
    public void GiveWay(Func<Game> build) => successor = build;

    /// <summary>Stands still behind a game of its own, which is seen and touched alone until <see cref="Resume"/>: for full-screen ads.
    /// What the guest shows has to be built by the guest: post it there.</summary>
    public Game Suspend()
    {
        if (guest is not null) return guest;
        Pause(true);
        guest = new Game { Time = Time, Random = Random };
        foreach (var (type, service) in services) guest.services.Add(type, service);
        // What changes meanwhile must not wait for the game to go on.
        guest.Paused += isAside =>
        {
            if (isAside) Find<Storage>()?.Save();
        };
        current = this;
        return guest;
    }

    /// <summary>Sends the guest away at the end of its frame.</summary>
    public void Resume() => isGuestLeaving = guest is not null;

    /// <summary>Prepares a scene and puts it in the place of the present one.</summary>
    public SceneLoad Load(Scene next, bool held = false)
    {
        loading = new() { IsHeld = held };
        Scope.Run(Load(next, loading), next.Name);
        return loading;
    }

    /// <summary>Registers a service under its own type and under any other it is asked for by.</summary>
    public T Register<T>(T service) where T : class
    {
        services[typeof(T)] = service;
        return service;
    }

    /// <summary>The service of this type: the one registered, else the first such node that lives in the tree.</summary>
    public T? Find<T>() where T : class
    {
        if (services.TryGetValue(typeof(T), out var service) && service is not Node { IsAlive: false }) return (T)service;
        return FindLive<T>(Root);
    }

    public T Get<T>() where T : class => Find<T>() ?? throw new InvalidOperationException($"Nobody registered a {typeof(T).Name}");

    /// <summary>The service of this type, made on first use.</summary>
    public T Get<T>(Func<T> make) where T : class => Find<T>() ?? Register(make());

    /// <summary>Told in each frame by what moves fast without a tween, so that the next one comes as soon as it can.</summary>
    internal void MovesFast() => isMovingFast = true;

    /// <summary>Something came to life, or stands elsewhere.</summary>
    internal void TreeChanged() => isTreeChanged = true;
    internal void StartLater(Node node) => starts.Add(node);
    internal void DestroyLater(Node node) => dying.Add(node);

    IEnumerator<Wait> Load(Scene next, SceneLoad load)
    {
        IEnumerator<float>? steps = null;
        while (Try(load, () => (steps ??= next.Prepare()).MoveNext()))
        {
            load.Progress = Math.Clamp(steps!.Current, 0, 1) * 0.9f;
            yield return Wait.Frame;
        }
        if (load.Error is null) load.Progress = 0.9f;
        yield return Wait.Until(() => !load.IsHeld || load.Error is not null);
        var former = scene;
        if (!Try(load, () => (scene = next.Build()) is not null)) yield break;
        former?.Destroy();
        Root.Insert(0, scene!);
        load.Progress = 1;
        load.IsDone = true;
    }

    static bool Try(SceneLoad load, Func<bool> step)
    {
        if (load.Error is not null) return false;
        try
        {
            return step();
        }
        catch (Exception error)
        {
            Log.Error($"A scene could not be loaded: {error}");
            load.Error = error;
            return false;
        }
    }

    void Play(double seconds, FrameInput signals)
    {
        Clock.Tick(seconds);
        isMovingFast = false;
        for (var left = answers.Count; left > 0 && answers.TryDequeue(out var answer); left--) Guard.Try("An answer", answer);
        Hear(signals);
        Start();
        if (isTreeChanged) ListNodes();
        for (var i = 0; i < stepping.Count; i++) stepping[i].Frame();
        Routines.Step(frameEnd: false);
        Tweens.Step(Clock);
        if (isTreeChanged) ListNodes();
        Arrange();
        Routines.Step(frameEnd: true);
    }

    void End()
    {
        Scope.Cancel();
        Root.DestroyNow();
        Successor = successor!();
        successor = null;
    }

    void Return()
    {
        guest!.Root.DestroyNow();
        guest.Scope.Cancel();
        guest = null;
        isGuestLeaving = false;
        // Fingers that it held have gone up where it could not see them.
        Pointers.LetGo();
        Pause(false);
    }

    void Hear(FrameInput signals)
    {
        FrameInput = signals;
        if (isTreeChanged) ListNodes();
        try
        {
            Pointers.Step(signals);
            Focus?.Take(signals);
        }
        catch (Exception error)
        {
            Log.Error($"A press or key was dropped: {error}");
        }
        IsBackPressed = signals.Keys.Contains(Key.Back);
    }

    void Start()
    {
        // What is built by those that start is in its place, too, before it starts.
        for (var next = 0; next < starts.Count;)
        {
            if (isTreeChanged) ListNodes();
            Arrange();
            for (var built = starts.Count; next < built; next++) starts[next].Start();
        }
        starts.Clear();
    }

    void Arrange()
    {
        // From the leaves up, for a row is as wide as the rows within it.
        for (var i = arranging.Count - 1; i >= 0; i--) arranging[i].Step();
    }

    void Draw(Painter painter)
    {
        if (isTreeChanged) ListNodes();
        renderer.Draw(painter);
        if (guest is null) return;
        // Around the canvas one sees what lies behind the guest's play, not behind the game.
        painter.ForgetSurroundings();
        guest.Draw(painter);
    }

    void DestroyNodes()
    {
        // No list may hold on to them.
        isTreeChanged |= dying.Count > 0;
        for (var i = 0; i < dying.Count; i++) dying[i].DestroyNow();
        dying.Clear();
    }

    /// <summary>Lists anew who has a say in a frame, in the order of the tree. Whoever is switched off later is passed over.</summary>
    void ListNodes()
    {
        isTreeChanged = false;
        stepping.Clear();
        arranging.Clear();
        renderer.Forget();
        ListNodes(Root, isOnCanvas: false);
    }

    void ListNodes(Node node, bool isOnCanvas)
    {
        if (!node.IsActive) return;
        node.IsListed = true;
        if (node.HasFrames) stepping.Add(node);
        if (node.IsCanvasOrLayout)
        {
            if (node is LayoutBox arranger) arranging.Add(arranger);
            if (node is Canvas canvas)
            {
                renderer.Take(canvas, isOnCanvas);
                isOnCanvas = true;
            }
        }
        foreach (var child in CollectionsMarshal.AsSpan(node.ChildList)) ListNodes(child, isOnCanvas);
    }

    static T? FindLive<T>(Node node) where T : class
    {
        if (!node.IsActive) return null;
        if (node is T found) return found;
        foreach (var child in node.ChildList)
            if (FindLive<T>(child) is { } below) return below;
        return null;
    }
}
