using System.Numerics;
using Tovan.Engine;
using Tovan.Engine.Drawing;
using Tovan.Engine.Interface;
using Tovan.Stage.Paths;

namespace Tovan.Stage.Scenes;

/// <summary>Agents on random ways over the whole land, and the tree of neighbours compared with trying all. The results are in the log.</summary>
public sealed class WaysTest : StageScene
{
    public override void Build()
    {
        SceneObject.Instantiate(Assets.Load<SceneObject>("world/Minimap")!).Transform.Position = Vector3.Zero;
        SceneObject agent = new("Agent");
        agent.SetActive(false);
        agent.AddComponent<TestPathFinding>();
        agent.AddComponent<Dot>();
        TestRespawner respawner = new SceneObject("Agents").AddComponent<TestRespawner>();
        respawner.PlayerTemplate = agent;
        Transform panel = SceneObject.Instantiate(Assets.Load<SceneObject>("stage/PathTools")!).Transform.Find("Panel")!;
        TestUI ui = panel.SceneObject.AddComponent<TestUI>();
        ui.Respawner = respawner;
        (ui.TxtFPS, ui.TxtNumThreads, ui.TxtNumAgents) = (Of<Text>("FPS"), Of<Text>("Threads"), Of<Text>("Agents"));
        ui.SliderNumAgents = Of<Slider>("Number");
        new SceneObject("Neighbours").AddComponent<Test>();
        DebugDraw.Look(new Vector3(10, 130, -110), new Vector3(10, 0, 20));

        T Of<T>(string name) where T : Component => panel.Find(name)!.GetComponent<T>()!;
    }

    /// <summary>Beside the tree's points, fifty times smaller than the land.</summary>
    private sealed class Dot : Component
    {
        protected override void OnFrame() => DebugDraw.Box((Transform.Position / 50) - new Vector3(60, 0, -40), Quaternion.Identity, Vector3.One, 0xFFB52E);
    }
}
