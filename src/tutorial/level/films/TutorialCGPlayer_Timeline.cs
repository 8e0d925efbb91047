/*
 * Keeps one instance of each loaded film under a root shared by all, found by its asset path.
 * PreloadCG fills the table, and PlayCG loads what is missing, places the film at the player's car
 * and runs its timeline until it ends, is skipped or reaches maxTime. UnloadCG destroys instances.
 * The player's camera is off during a film and comes back at its end only with autoHide.
 */
using System.Numerics;
using QaviFramework;
using Tovan.Core;
using Tovan.Engine;
using Tovan.Engine.Interface;
using Tovan.Engine.Maths;
using Tovan.Engine.Motion;
using Tovan.Vantorra.Car;
using Tovan.Vantorra.Tutorial;

namespace Vantorra.Logic.Tutorial;

/// <summary>Plays films that are templates: a timeline leads a camera through the scene.</summary>
public sealed class TutorialCGPlayer_Timeline : Component, ITutorialCGPlayer
{
    /// <summary>Seconds behind the loading screen in which the first film's place comes to rest.</summary>
    private const double FirstLookSeconds = 3;

    /// <summary>
    /// Unscaled seconds from the start of a film in which no press skips it.
    /// </summary>
    private const float SecondsToSee = 1;

    private static SceneObject? s_gojRoot;

    public TimelinePlayerController? _timelinePlayerController;

    private readonly Dictionary<string, SceneObject> _timelineDict = [];

    private bool _isFirstPreload = true;

    private static TutorialPlayer? Player => TutorialGameManager.SingletonNullable.OrNone()?.Player;

    /// <summary>One for all films; it outlives their scenes.</summary>
    private static SceneObject Root
    {
        get
        {
            if (!s_gojRoot)
            {
                s_gojRoot = new SceneObject("TutorialTimelineRoot");
                KeepAcrossScenes(s_gojRoot);
            }

            return s_gojRoot;
        }
    }

    public void Init() => _timelinePlayerController ??= GetComponent<TimelinePlayerController>();

    public void SetRawImage(RawImage? rawImage)
    {
        if (rawImage is not null)
        {
            rawImage.Rect.FillParent();
            rawImage.Rect.LocalScale = Vector3.One;
            _timelinePlayerController?.OwnRawImage = rawImage;
        }
    }

    public string GetCGPath(string videoName) => $"Assets/Vantorra/BundleResources/Tutorial/Timeline/{videoName}.prefab";

    public async GameTask PreloadCG(IReadOnlyList<string> cgPathList)
    {
        foreach (string path in cgPathList)
        {
            // A path that is already in the table is passed over, and so is one that stands twice
            // in the list. A template that does not load leaves no entry, which PlayCG checks for.
            if (!_timelineDict.ContainsKey(path) && await Core.Inst.Assets!.LoadAsync<SceneObject>(path) is { } template)
            {
                SceneObject film = SceneObject.Instantiate(template, Root.Transform);
                film.SetActive(false);
                _timelineDict[path] = film;
            }
        }

        if (_isFirstPreload)
        {
            // The first call uses this up whatever it holds, even an empty list or a single film
            // from PlayCG.
            _isFirstPreload = false;
            if (cgPathList.Count > 0 && cgPathList[0] == GetCGPath("GuideVideo_01") && _timelineDict.TryGetValue(cgPathList[0], out SceneObject? first))
            {
                // The car is moved first, because Place reads where it stands.
                TutorialGameManager.SingletonNullable?.SetCarPosByStartFrame();
                Place(first);
                first.SetActive(true);
                await GameTask.DelayReal(FirstLookSeconds, DestroyToken);
            }
        }
    }

    public void UnloadCG(IReadOnlyList<string> cgPathList)
    {
        foreach (string path in cgPathList)
        {
            if (_timelineDict.Remove(path, out SceneObject? film))
            {
                Destroy(film);
            }
        }
    }

    public async GameTask PlayCG(string cgPath, bool autoHide, float maxTime)
    {
        await PreloadCG([cgPath]);
        // Without an entry, a living film or a timeline it ends here, before the player's camera
        // is touched.
        if (!_timelineDict.TryGetValue(cgPath, out SceneObject? film) || !film || film.GetComponentInChildren<Timeline>(includeInactive: true) is not { } timeline)
        {
            return;
        }

        Player?.DisableCamera();
        Place(film);
        film.SetActive(true);
        timeline.Play();

        // Whoever has seen enough may go on.
        for (float elapsed = 0; film && elapsed < timeline.Duration && elapsed < maxTime && !IsSkipped(elapsed); elapsed += Clock.UnscaledDeltaTime)
        {
            // The film is tested anew after each frame, since it may have been unloaded meanwhile.
            // With a timeline of 25 seconds and a maxTime of 10, the loop ends at the first frame
            // that brings elapsed to 10 or more.
            await GameTask.NextFrame();
        }

        if (film && autoHide)
        {
            timeline.Stop();
            film.SetActive(false);
        }

        // Kept apart from the test of the film: the camera has to come back even if the film was
        // destroyed while it ran.
        if (autoHide)
        {
            Player?.EnableCamera();
        }
    }

    /// <summary>Films are made around the player's car, wherever that stands.</summary>
    private static void Place(SceneObject film)
    {
        if (Player?.Car.Transform is { } car)
        {
            // Only the car's heading is taken, so the film stays level when the car stands on a
            // slope. Without a car the film stays where it is.
            film.Transform.SetPose(car.Position, Rotations.FromEuler(0, car.EulerAngles.Y, 0));
        }
    }

    /// <summary>
    /// The keys are copied because UnloadCG removes entries while it walks the list. The films hang
    /// below Root and not below this object, so they have to be destroyed by name.
    /// </summary>
    public void ClearCG() => UnloadCG([.. _timelineDict.Keys]);

    /// <summary>Not by a press that was still meant for the car: hand brake and nitro go on, too.</summary>
    private static bool IsSkipped(float elapsed) =>
        elapsed > SecondsToSee && PanelMgr.Inst.GetPanel<GuideSubtitlePanel>() is not { IsAsking: true } && (Input.WasPressed(Key.MouseLeft) || KeyBindings.Of("GoOn").Exists(Input.WasPressed));
}
