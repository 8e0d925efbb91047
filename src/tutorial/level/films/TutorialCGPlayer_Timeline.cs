using QaviFramework;
using Tovan.Core;
using Tovan.Engine;
using Tovan.Engine.Maths;
using Tovan.Engine.Motion;
using Tovan.Vantorra.Car;
using Tovan.Vantorra.Tutorial;

namespace Vantorra.Logic.Tutorial;

/// <summary>Plays films that are templates: a timeline leads a camera through the scene.</summary>
public sealed class TutorialCGPlayer_Timeline : ITutorialCGPlayer
{
    private readonly Dictionary<string, SceneObject> _timelineDict = [];

    private static TutorialPlayer? Player => TutorialGameManager.SingletonNullable.OrNone()?.Player;

    public string GetCGPath(string videoName) => $"Assets/Vantorra/BundleResources/Tutorial/Timeline/{videoName}.prefab";

    public async GameTask PreloadCG(IReadOnlyList<string> cgPathList)
    {
        foreach (string path in cgPathList)
        {
            if (!_timelineDict.ContainsKey(path) && await Core.Inst.Assets!.LoadAsync<SceneObject>(path) is { } template)
            {
                SceneObject film = SceneObject.Instantiate(template);
                film.SetActive(false);
                _timelineDict[path] = film;
            }
        }
    }

    public void UnloadCG(IReadOnlyList<string> cgPathList)
    {
        foreach (string path in cgPathList)
        {
            if (_timelineDict.Remove(path, out SceneObject? film))
            {
                EngineObject.Destroy(film);
            }
        }
    }

    public async GameTask PlayCG(string cgPath, bool autoHide, float maxTime)
    {
        await PreloadCG([cgPath]);
        if (!_timelineDict.TryGetValue(cgPath, out SceneObject? film) || !film || film.GetComponentInChildren<Timeline>(includeInactive: true) is not { } timeline)
        {
            return;
        }

        if (Player is { } player)
        {
            // Films are made around the player's car, wherever that stands.
            player.DisableCamera();
            film.Transform.SetPose(player.Car.Transform.Position, Rotations.FromEuler(0, player.Car.Transform.EulerAngles.Y, 0));
        }

        film.SetActive(true);
        timeline.Play();

        // Whoever has seen enough may go on.
        for (float elapsed = 0; film && elapsed < timeline.Duration && elapsed < maxTime && !IsSkipped(elapsed); elapsed += Clock.UnscaledDeltaTime)
        {
            await GameTask.NextFrame();
        }

        if (film && autoHide)
        {
            timeline.Stop();
            film.SetActive(false);
        }

        if (autoHide)
        {
            Player?.EnableCamera();
        }
    }

    public void ClearCG() => UnloadCG([.. _timelineDict.Keys]);

    /// <summary>Not by a key that was still held from the drive.</summary>
    private static bool IsSkipped(float elapsed) =>
        elapsed > 0.5f && PanelMgr.Inst.GetPanel<GuideSubtitlePanel>() is not { IsAsking: true } && (Input.WasPressed(Key.Enter) || Input.WasPressed(Key.Space) || Input.WasPressed(Key.MouseLeft) || Input.WasPressed(Key.PadSouth));
}
