using Tovan.Engine;
using Tovan.Engine.Interface;

namespace Tovan.Stage.Paths;

/// <summary>Says how many agents are on their way and what that costs; the slider changes their number.</summary>
public sealed class TestUI : Component
{
    private const int MostAgents = 10_000;

    public Text? TxtFPS;
    public Text? TxtNumThreads;
    public Text? TxtNumAgents;
    public Slider? SliderNumAgents;

    private readonly float _interval = 0.5f;
    private int _frameCount;
    private float _timer;
    private float _framerate;

    [Transient]
    public TestRespawner? Respawner { get; set; }

    protected override void OnStarted()
    {
        // Ways are searched by whatever thread is free.
        TxtNumThreads!.Value = $"Threads: {Environment.ProcessorCount}";
        ShowAgents();
        SliderNumAgents!.Changed.Add(value =>
        {
            Respawner!.PlayersCount = (int)(value * MostAgents);
            ShowAgents();
        });
    }

    protected override void OnFrame()
    {
        _frameCount++;
        _timer += Clock.UnscaledDeltaTime;
        if (_timer > _interval)
        {
            _framerate = _frameCount / _timer;
            _frameCount = 0;
            _timer -= _interval;
            TxtFPS!.Value = $"FPS: {_framerate:F1}";
        }
    }

    private void ShowAgents() => TxtNumAgents!.Value = $"Agents: {Respawner!.PlayersCount}";
}
