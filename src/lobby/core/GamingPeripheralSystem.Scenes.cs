using SceneToolkit;
using Tovan.Engine;
using Tovan.Engine.Content;
using Tovan.Engine.Drawing;
using Tovan.Engine.Motion;
using Tovan.Engine.Picture;
using Tovan.Terrain;
using Tovan.Vantorra.LogicDefines.Consts;

namespace Tovan.Vantorra.GamingPeripheralSystem;

// The lobby's three scenes are loaded together. One of them is shown, the others wait with all their objects switched off.
public sealed partial class GamingPeripheralSystem
{
    public const string CarSelectionHallScene = "Assets/Vantorra/BundleResources/Scenes/CarSelectionHall";
    public const string MainScene = "Assets/Vantorra/BundleResources/Scenes/Main";
    public const string GarageScene = "Assets/Vantorra/BundleResources/Scenes/Garage";

    private const double SecondsBetweenProgress = 0.01;
    private const float ProgressStep = 0.025f;

    private string _currActiveScenePath = "";
    private string _currActiveSceneName = "";
    private GameTask? _opening;

    public List<SceneData> SceneDataList { get; } = [];

    /// <summary>The land around the hall takes seconds of work: it begins while other things load and the player signs in.</summary>
    public static void PrepareGround()
    {
        const string hall = "scenes/Main";
        if (Window.IsOpen && Assets.ReadText(hall) is { } text && ContentReader.ReadScene(text, hall) is { } roots
            && Find<GroundRenderer>()?.Land is { } land && Find<Light>() is { } sun && Find<VirtualCamera>() is { } eye)
        {
            RuntimeVirtualTexture.BuildAhead(land, eye.Transform.Position, -sun.Transform.Forward).Forget();
        }

        T? Find<T>() where T : Component => roots.Select(static root => root.GetComponentInChildren<T>(includeInactive: true)).FirstOrDefault(static part => part is not null);
    }

    public bool IsOpeningHall => _opening is { IsDone: false };

    /// <summary>A second call while the scenes load waits for the same load.</summary>
    public GameTask OpendMainAndGarageScene()
    {
        if (IsOpeningHall)
        {
            return _opening!;
        }

        return _opening = CurIsMainOrGrageScene() ? GameTask.Completed : OpenScenes();
    }

    /// <summary>Forgets the scenes; whoever leaves loads others in their place.</summary>
    public void LeaveMainAndGarageScene()
    {
        SceneDataList.Clear();
        Kernel.Event.Invoke(EventName.LEAVE_MAIN_SCENE);
    }

    public void LoadScene(string SceneName, SceneLoadMode loadSceneMode, bool isActive, Action? callback = null) =>
        Kernel.Inst.Assets!.LoadSceneAsyncWithCallback(SceneName, loadSceneMode, name =>
        {
            // Without the scene the way goes on all the same: its absence is in the log already.
            SceneData? loaded = Scenes.Find(name) is { } scene ? new SceneData(scene, SceneName, isActive) : null;
            if (loaded is not null)
            {
                OnSceneActive(loaded, isActive);
            }

            callback?.Invoke();
            if (loaded is not null)
            {
                SceneDataList.Add(loaded);
            }
        });

    public void OnSceneActive(SceneData sd, bool active)
    {
        if (active)
        {
            Scenes.SetActive(sd.Scene);
            _currActiveSceneName = sd.Scene.Name;
            _currActiveScenePath = sd.SceneName;
        }
        else
        {
            _currActiveSceneName = "";
        }

        sd.Show(active);
    }

    /// <summary>Shows the scene of that location and hides the others.</summary>
    public void ActiveScene(string sceneName)
    {
        foreach (SceneData scene in SceneDataList.Where(static scene => scene.IsValid))
        {
            OnSceneActive(scene, scene.SceneName == sceneName);
        }

        // Nobody flies from the hall through the wall of the garage.
        Global.MainCamera?.GetComponent<CameraBrain>()?.Cut();
    }

    public void SetActiveCurrentScene(bool active)
    {
        if (_currActiveSceneName == "")
        {
            _currActiveSceneName = Scenes.Active.Name;
        }

        string current = _currActiveSceneName;
        foreach (SceneData scene in SceneDataList.Where(scene => scene.IsValid && scene.Scene.Name == current))
        {
            OnSceneActive(scene, active);
        }
    }

    public SceneData? GetSceneData(string sceneName) => SceneDataList.Find(scene => scene.IsValid && scene.SceneName == sceneName);

    public bool CurIsMainOrGrageScene() => SceneDataList.Exists(static scene => scene is { IsValid: true, SceneName: MainScene or GarageScene });

    public bool IsMainSceneActive() => SceneDataList.Exists(static scene => scene is { SceneName: MainScene, IsActive: true, IsValid: true });

    public string GetCurrActiveScenePath() => _currActiveScenePath;

    private async GameTask OpenScenes()
    {
        SceneDataList.Clear();
        Kernel.Event.Invoke(EventName.LOADING_PROGRESSING, 0f);
        float progress = await Load(CarSelectionHallScene, SceneLoadMode.Single, isActive: false, 0, most: 0.3f);
        progress = await Load(MainScene, SceneLoadMode.Additive, isActive: true, progress, most: 0.7f);
        await Load(GarageScene, SceneLoadMode.Additive, isActive: false, progress, most: 1);
        Assets.DefaultPackage.UnloadUnusedAssets();
        Kernel.Event.Invoke(EventName.ENTER_MAIN_SCENE);
    }

    /// <summary>Nobody knows how far a scene is, so time tells, up to where the next one begins.</summary>
    private async GameTask<float> Load(string location, SceneLoadMode mode, bool isActive, float progress, float most)
    {
        bool isLoaded = false;
        LoadScene(location, mode, isActive, () => isLoaded = true);
        while (!isLoaded)
        {
            Kernel.Event.Invoke(EventName.LOADING_PROGRESSING, progress);
            double since = Clock.FrameTime;
            await GameTask.Delay(SecondsBetweenProgress);
            progress = Math.Min(most, progress + (ProgressStep * (float)Math.Max(1, (Clock.FrameTime - since) / SecondsBetweenProgress)));
        }

        return progress;
    }
}
