/*
 * Shows the progress of the start and is driven by events. AddListeners ties failures and
 * questions to message boxes whose buttons raise the answering event, and ties steps, downloads
 * and outside messages to the bar and the tip. While isVirtualProgress is set, OnFrame moves the
 * bar towards _targetProgress; download and outside progress set it directly. Follow adds a scene
 * load, which OnFrame lets go on once the bar has caught up. OnCreated has to find the controls
 * first, since the other methods use them unchecked.
 */
using System.Globalization;
using Tovan.Core;
using Tovan.Core.Utils;
using Tovan.Engine;
using Tovan.Engine.Drawing;
using Tovan.Engine.Interface;
using Tovan.Network.Configs;
using Tovan.Vantorra.Config;

namespace Tovan.Vantorra.Patch;

/// <summary>The loading screen from the first frame to the login: it shows each step, and asks the player when one fails.</summary>
public sealed class PatchWindow : Component
{
    private const double UpdateDownloadSpeedSIntervalsSec = 1;

    /// <summary>From this step on the bar follows real progress only.</summary>
    private const int DownloadStateIdx = 4;

    private const float LargestMove = 0.02f;

    /// <summary>Where a scene load stops until it may go on.</summary>
    private const float LoadedProgress = 0.9f;

    /// <summary>
    /// AddListeners turns each row into one listener: the failure, the key of its text, and the
    /// event that the OK button raises. PackageUpdateLeftOut is answered with
    /// UserPlaysWithoutUpdate, not with another try.
    /// </summary>
    private static readonly (GameEvent Event, string Text, GameEvent RetryEvent)[] s_failures =
    [
        (CoreEvent.DiskIsFull, "BaseLoadingBox_DiskIsFull", CoreEvent.UserTryFetchPackageVersion),
        (CoreEvent.DataFolderIsLocked, "BaseLoadingBox_DataFolderIsLocked", CoreEvent.UserTryFetchPackageVersion),
        (CoreEvent.PackageInitializeFailed, "BaseLoadingBox_InitPackageFailed", CoreEvent.UserTryInitializePackage),
        (CoreEvent.PackageUpdateSetAside, "BaseLoadingBox_UpdateSetAside", CoreEvent.UserTryInitializePackage),
        (CoreEvent.PackageUpdateLeftOut, "BaseLoadingBox_UpdateLeftOut", CoreEvent.UserPlaysWithoutUpdate),
        (CoreEvent.PackageVersionUpdateFailed, "BaseLoadingBox_PackageVerUpdateFailed", CoreEvent.UserTryUpdatePackageVersion),
        (CoreEvent.PatchManifestUpdateFailed, "BaseLoadingBox_PatchManifestUpdateFailed", CoreEvent.UserTryUpdatePatchManifest),
        (CoreEvent.DownloadUpdateFailed, "BaseLoadingBox_DownloadUpdateFailed", CoreEvent.UserTryCreateDownloader),
        (CoreEvent.FetchPackageVersionFailed, "BaseLoadingBox_FetchPackageVersionFailed", CoreEvent.UserTryFetchPackageVersion),
    ];

    /// <summary>
    /// Hidden boxes are used again, so the list grows only to the largest number open at one time.
    /// </summary>
    private readonly List<MessageBoxNew> _msgBoxList = [];
    private SceneObject _messageBoxObj = null!;
    private Text _earphoneTip = null!;
    private Slider _slider = null!;
    private Text _tips = null!;
    private Text _progressText = null!;
    private Text _VersionInfoText = null!;
    /// <summary>
    /// Its seconds are 0 until the first report, which UpdateDownloadSpeed takes to mean that there
    /// is nothing to compare with.
    /// </summary>
    private Sampling _lastSampling;
    private string _strDownloadSpeed = "";
    private float _progressValue;
    /// <summary>
    /// Can pass 1 as steps are counted; OnFrame takes 1 or more as full.
    /// </summary>
    private float _targetProgress;
    private bool isVirtualProgress;
    /// <summary>
    /// Begins at -1 so that the first step gets index 0.
    /// </summary>
    private int patchStateIdx = -1;
    private SceneLoad? _asyncOperation;

    /// <summary>Lets the bar run with a scene that waits for it.</summary>
    public void Follow(SceneLoad load)
    {
        _asyncOperation = load;
        _targetProgress = LoadedProgress;
        isVirtualProgress = true;
        SetProgress(0);
    }

    protected override void OnCreated()
    {
        _messageBoxObj = Transform.Find("MessgeBox")!.SceneObject;
        _slider = Find<Slider>("Content/ProgressBar");
        _earphoneTip = Find<Text>("Content/ProgressBar/ProgressText/EarphoneTipBg/Text");
        _tips = Find<Text>("Content/ProgressBar/ProgressText/TipText");
        _progressText = Find<Text>("Content/ProgressBar/ProgressText/TextTotalProgressPercent");
        _VersionInfoText = Find<Text>("TxtVersionInfo");
        // This box is only the pattern that ShowMessageBox clones, so it stays hidden itself.
        _messageBoxObj.SetActive(false);

        SetProgress(0);
        _earphoneTip.Value = BaseTranslater.GetTRANS("BaseLoading_1");
        _tips.Value = BaseTranslater.GetTRANS("BaseLoading_3");
        string region = ServerConfig.GetCurrentRegion();
        _VersionInfoText.Value = AppConfig.IsDebug
            ? $"{AppConfig.ClientVersion} {AppConfig.BuildVersion} {region} Dev"
            : $"{AppConfig.ClientVersion} {region}";
        // Comes last, because the handlers write to the controls found above.
        AddListeners();
    }

    protected override void OnFrame()
    {
        if (_asyncOperation is { } load)
        {
            _tips.Value = BaseTranslater.GetTRANS("BaseLoading_3");
            // The target only rises here: a load at 0.3 leaves the 0.9 set by Follow as it is.
            _targetProgress = Math.Max(_targetProgress, load.Progress);
            // The scene may go on once the load has reached 0.9 and the bar has caught up with it.
            // The |= keeps a permission that was already given.
            load.AllowActivation |= load.Progress >= LoadedProgress && _progressValue >= load.Progress;
        }

        if (!isVirtualProgress)
        {
            return;
        }

        if (_targetProgress < 1)
        {
            // Rises by at most 0.02 a frame, so 0 to 0.9 takes about 45 frames. A target below the
            // bar gives a negative difference, which has no limit, so the bar drops back in one
            // frame.
            SetProgress(_progressValue + Math.Min(_targetProgress - _progressValue, LargestMove));
        }
        else
        {
            // A target of 1 or more fills the bar at once, then ends the movement and lets go of
            // the load.
            SetProgress(1);
            isVirtualProgress = false;
            _asyncOperation = null;
        }
    }

    private static string SizeOf(double bytes, int unit) => FileUtils.ConvertUlongToFileize((ulong)Math.Max(0, bytes), 2, unit).Text;

    private static string Fill(string key, params object[] values) => RichText.Format(BaseTranslater.GetTRANS(key), values);

    /// <summary>Neither the content nor the servers of this machine can begin with a damaged file.</summary>
    private static string Explain(GameEvent failure, string text) =>
        (failure == CoreEvent.PackageInitializeFailed || failure == CoreEvent.FetchPackageVersionFailed) && Assets.DamagedFile is { } file
            ? Fill("BaseLoadingBox_FileIsDamaged", file)
            : Fill(text, DataFolder.Home);

    /// <summary>
    /// Path and component must both exist in the window's layout; the ! marks silence the compiler
    /// and check nothing.
    /// </summary>
    private T Find<T>(string path) where T : Component => Transform.Find(path)!.GetComponent<T>()!;

    private void AddListeners()
    {
        foreach ((GameEvent failure, string text, GameEvent retry) in s_failures)
        {
            // Each pass has its own variables, so each listener keeps its row. Explain runs when
            // the failure arrives, not here, and so sees the DamagedFile of that moment.
            this.Listen(failure, () => ShowMessageBox(Explain(failure, text), () => Kernel.Event.Invoke(retry)));
        }

        this.Listen(CoreEvent.NothingIsKept, (reason, goOn) => ShowMessageBox(reason, goOn));
        this.Listen(CoreEvent.PackageUpdateDoubted, OnPackageUpdateDoubted);
        this.Listen(CoreEvent.LowCoreVersion, OnLowCoreVersion);
        // Too little room does not end the start: OK raises UserPlaysWithoutUpdate.
        this.Listen(CoreEvent.AvailableSpaceInsufficient, missingMb => ShowMessageBox(Fill("BaseLoadingBox_AvailableSpaceInsufficient", missingMb), static () => Kernel.Event.Invoke(CoreEvent.UserPlaysWithoutUpdate)));
        this.Listen(CoreEvent.STATIC_LOADING_CLOSE_PANEL, Close);
        this.Listen(CoreEvent.PatchStatesChange, OnPatchStatesChange);
        this.Listen(CoreEvent.FoundUpdateFiles, OnFoundUpdateFiles);
        this.Listen(CoreEvent.DownloadProgressUpdate, OnDownloadProgressUpdate);
        this.Listen(CoreEvent.STATIC_LOADING_MESSGE, SetTip);
        this.Listen(CoreEvent.STATIC_LOADING_PROGRESSING, SetProgress);
    }

    private void SetTip(string text) => _tips.Value = text;

    private void SetProgress(float value)
    {
        _progressValue = Math.Clamp(value, 0, 1);
        _slider.SetSilently(_progressValue);
        // The cast cuts off decimals, so the small addition saves a product that rounding left
        // just short: 28.9995 shows as 29%, not 28%.
        _progressText.Value = $"{(int)((_progressValue * 100) + 0.001f)}%";
    }

    private void OnPatchStatesChange(string text)
    {
        SetTip(text);
        // Counts how often a step has begun, not which one, so entering the same step again moves
        // it on too. Index 0 gives a target of 0.25 and index 3 gives 1, at which OnFrame fills
        // the bar.
        patchStateIdx++;
        _targetProgress = (patchStateIdx + 1) * 0.25f;
        // From index 4 on this no longer starts the movement, but a movement already under way is
        // left running.
        isVirtualProgress |= patchStateIdx < DownloadStateIdx;
    }

    private void OnFoundUpdateFiles(int count, long bytes)
    {
        // Shows at least 0.01, so that an update of 500 bytes does not read as 0.00.
        string megabytes = Math.Max(bytes / 1048576f, 0.01f).ToString("f2", CultureInfo.InvariantCulture);
        ShowMessageBox(Fill("BaseLoadingBox_FoundUpdateFiles", count, megabytes), static () => Kernel.Event.Invoke(CoreEvent.UserStartDownloadUpdate), showsDownloadIcon: true);
    }

    private void OnDownloadProgressUpdate(int totalCount, int count, long totalBytes, long bytes)
    {
        const int megabytes = 2;
        // A total of 0 counts as done, which also avoids dividing by zero.
        SetProgress(totalBytes == 0 ? 1 : (float)bytes / totalBytes);
        UpdateDownloadSpeed(Clock.RealTime, (ulong)bytes);
        // The speed is empty until a second report arrives; TrimEnd removes the space this can
        // leave at the end.
        SetTip(Fill("BaseLoading_2", SizeOf(bytes, megabytes), SizeOf(totalBytes, megabytes), _strDownloadSpeed).TrimEnd());
    }

    private void UpdateDownloadSpeed(double now, ulong bytes)
    {
        // The first report only stores a sample, and the next gives a speed at once. After that,
        // reports within a second of the sample return early and leave it alone, so their bytes
        // count towards the next figure. From 1000000 bytes at 10 s to 3000000 at 12 s makes
        // 1000000 a second.
        if (_lastSampling.seconds > 0)
        {
            double seconds = now - _lastSampling.seconds;
            if (seconds < UpdateDownloadSpeedSIntervalsSec && _strDownloadSpeed.Length > 0)
            {
                return;
            }

            // A new try starts from what is left, and two reports may share their moment.
            double fresh = bytes < _lastSampling.bytes ? bytes : bytes - _lastSampling.bytes;
            _strDownloadSpeed = $"({SizeOf(fresh / Math.Max(seconds, 0.001), -1)}/s)";
        }

        _lastSampling = new Sampling(now, bytes);
    }

    /// <summary>
    /// The first button answers false and the second true.
    /// </summary>
    private void OnPackageUpdateDoubted() => ShowMessageBox(
        BaseTranslater.GetTRANS("BaseLoadingBox_UpdateDoubted"),
        static () => Kernel.Event.Invoke(CoreEvent.UserSettlesUpdate, false),
        BaseTranslater.GetTRANS("BaseLoadingBox_PlayWithoutUpdate"),
        clickOther: static () => Kernel.Event.Invoke(CoreEvent.UserSettlesUpdate, true),
        otherText: BaseTranslater.GetTRANS("BaseLoadingBox_KeepUpdate"));

    /// <summary>
    /// The translated text marks its line breaks with &amp;&amp;.
    /// </summary>
    private void OnLowCoreVersion() => ShowMessageBox(
        BaseTranslater.GetTRANS("BaseLoadingBox_LowCoreVersion").Replace("&&", "\n"),
        static () => Kernel.Event.Invoke(CoreEvent.UserLowAppVersion),
        BaseTranslater.GetTRANS("BaseLoadingBox_GotoGoogleplay"));

    private void ShowMessageBox(string content, Action clickOK, string okText = "", bool showsDownloadIcon = false, Action? clickOther = null, string otherText = "")
    {
        // A box that is still open is never taken, so a second message cannot overwrite the text
        // and answers of the first.
        MessageBoxNew? box = _msgBoxList.Find(static b => !b.ActiveSelf);
        if (box is null)
        {
            box = new MessageBoxNew(SceneObject.Instantiate(_messageBoxObj, _messageBoxObj.Transform.Parent));
            _msgBoxList.Add(box);
        }

        // The player takes their time.
        Window.IsInHurry = false;
        // A missing second answer must be passed on as null and not wrapped, since Show hides the
        // button only for null.
        box.Show(content, () => GoOn(clickOK), okText, showsDownloadIcon, clickOther is null ? null : () => GoOn(clickOther), otherText);

        static void GoOn(Action answer)
        {
            // Set before the answer runs, because the answer may open another box, which has to
            // clear it again.
            Window.IsInHurry = true;
            answer();
        }
    }

    private void Close()
    {
        SceneObject.SetActive(false);
        Destroy(SceneObject);
    }
}
