using SceneToolkit;
using Tovan.Engine;

namespace Tovan.Core.Tests;

public sealed class SingletonAndSystemTests : FreshWorld
{
    private static readonly List<string> s_story = [];

    public SingletonAndSystemTests() => s_story.Clear();

    [Fact]
    public void One_is_made_when_its_mark_allows_it_and_initialised_once()
    {
        Assert.Null(Made.SingletonNullable);
        Made made = Made.Singleton;
        Assert.Equal(("Made", null), (made.Name, made.Transform.Parent));
        Assert.Same(made, Made.Singleton);
        EngineObject.DestroyNow(made.SceneObject);
        Assert.Null(Made.SingletonNullable);
        Assert.Equal(["init", "dispose"], s_story);
        Assert.Equal("Singleton<Placed>.Singleton -> Placed is null", Assert.Throws<NullReferenceException>(() => Placed.Singleton).Message);
    }

    [Fact]
    public void A_placed_one_moves_to_the_root_survives_and_refuses_a_second()
    {
        SceneObject parent = new("parent");
        SceneObject child = new("child");
        child.Transform.SetParent(parent.Transform);
        Placed first = child.AddComponent<Placed>();
        Assert.Null(child.Transform.Parent);
        Assert.Same(Scenes.Survivors, child.Scene);
        SceneObject second = new("second", typeof(Placed));
        FrameLoop.RunFrame(0.02);
        Assert.False(second);
        Assert.Same(first, Placed.Singleton);
    }

    [Fact]
    public void Systems_are_found_under_the_type_they_came_with()
    {
        SystemLocator locator = new();
        Counter counter = new();
        locator.Register<ISystem>(counter);
        Assert.Null(locator.Get<Counter>());
        locator.Register(new Counter());
        locator.Register<Counter>();
        Assert.Throws<ArgumentException>(() => locator.Register(new Counter()));
        Assert.Same(counter, locator.Get<ISystem>());
        Assert.Equal(["init", "init"], s_story);

        locator.Update(0.5f);
        locator.UnRegister<Counter>();
        locator.UnRegister<Counter>();
        locator.Update(0.25f);
        locator.Dispose();
        locator.Register<Counter>();
        Assert.Equal(["init", "init", "0.5", "0.5", "gone", "0.25", "gone"], s_story);
        Assert.Empty(locator.systems);
    }

    [Fact]
    public void A_system_may_remove_itself_while_it_goes()
    {
        SystemLocator locator = new();
        s_story.Clear();
        locator.Register<Leaver>(new Leaver(locator));
        locator.UnRegister<Leaver>();
        locator.Register<Leaver>(new Leaver(locator));
        locator.Dispose();
        Assert.Equal(["left", "left"], s_story);
    }

    [Fact]
    public void A_removed_system_gets_no_more_frames_not_even_the_running_one()
    {
        SystemLocator locator = new();
        locator.Register(new Remover(locator));
        locator.Register<Counter>();
        locator.Update(1);
        Assert.Equal(["init", "gone"], s_story);
    }

    [Fact]
    public void A_system_that_always_fails_stops_no_other()
    {
        SystemLocator locator = new();
        locator.Register(new Broken());
        locator.Register<Counter>();
        locator.Update(1);
        locator.Dispose();
        Assert.Equal(["init", "1", "gone"], s_story);
        Assert.Empty(locator.systems);
    }

    [Fact]
    public void Values_reach_those_who_listen_to_their_type_and_questions_get_the_last_answer()
    {
        TypeEventSystem events = new();
        int made = NoArgument.Made;
        events.Send<NoArgument>();
        Assert.Equal(made, NoArgument.Made);
        Assert.Equal(0, events.SendWithResult<int, int>(5));

        Action<int> hear = value => s_story.Add($"{value}");
        ICommand first = events.Listen(hear);
        events.Listen(hear);
        events.Send(1);
        first.Execute();
        first.Execute();
        events.Send(2);
        TypeEventSystem.Global.Send(3);
        Assert.Equal(["1", "1", "2"], s_story);

        events.Listen<int, int>(static value => value * 2);
        ICommand last = events.Listen<int, int>(static value => value * 3);
        Assert.Equal(15, events.SendWithResult<int, int>(5));
        last.Execute();
        Assert.Equal(10, events.SendWithResult<int, int>(5));
    }

    private sealed class Made : MonoSingleton<Made>, IAutoCreateSingleton
    {
        protected override void OnInit() => s_story.Add("init");

        protected override void OnDispose() => s_story.Add("dispose");
    }

    private sealed class Placed : MonoSingleton<Placed>
    {
        protected override bool DontDestroyOnLoad() => true;
    }

    private sealed class Counter : ISystem, IOnInit, IOnUpdate
    {
        public void OnInit() => s_story.Add("init");

        public void OnUpdate(float deltaTime) => s_story.Add($"{deltaTime}");

        public void Dispose() => s_story.Add("gone");
    }

    private sealed class Remover(SystemLocator locator) : ISystem, IOnUpdate
    {
        public void OnUpdate(float deltaTime) => locator.UnRegister<Counter>();

        public void Dispose()
        {
        }
    }

    private sealed class Leaver(SystemLocator locator) : ISystem
    {
        public void Dispose()
        {
            s_story.Add("left");
            locator.UnRegister<Leaver>();
        }
    }

    private sealed class Broken : ISystem, IOnUpdate
    {
        public void OnUpdate(float deltaTime) => throw new InvalidOperationException();

        public void Dispose() => throw new InvalidOperationException();
    }

    private sealed class NoArgument
    {
        public NoArgument() => Made++;

        public static int Made { get; private set; }
    }
}
