using System.Numerics;
using QaviFramework;
using Tovan.Core;
using Tovan.Core.Utils;
using Tovan.Engine;
using Tovan.Engine.Drawing;
using Tovan.Engine.Interface;
using Tovan.Engine.Maths;
using Tovan.Engine.Motion;
using Tovan.Engine.Picture;
using Tovan.Network.Configs;
using Tovan.Vantorra.Config;
using Tovan.Vantorra.LogicDefines.Consts;
using Tovan.Vantorra.LogicDefines.Interfaces;

namespace Tovan.Vantorra.GamingPeripheralSystem;

/// <summary>Covers the game while another place loads: a picture, a thought for the way, and how far it is.</summary>
public partial class LoadingPanel
{
    private const float CHECK_LOADING_TIME_GAP = 10;
    private const int LOADING_CHECK_TIMES = 5;
    private const float ProgressSeconds = 0.2f;

    /// <summary>From here on the new place is drawn behind the panel, because its first frames are the longest.</summary>
    private const float BehindTheScreen = 0.99f;
    private const int Megabytes = 2;
    private const string PictureFolder = "Assets/Vantorra/Qavi/GamingPeripheralSystem/Loading/Atlas/BG/";
    private const string UsualKey = "loading";
    private const string UsualPicture = "loading.png";

    private static string s_lastTip = "";

    private readonly List<string> _tipList = [];
    private readonly DownloadSpeed _speed = new();
    private string _sceneKey = "";
    private bool _hasLook;
    private int _currentTipIdx;
    private int _checkFailedTimes;
    private double _nextNetCheck;
    private float _progressValue;

    private static ILogicNetwork? Network => Kernel.Inst.GetModule<ILogicNetwork>();

    protected override void Initialize() => SetProgressValue(0);

    protected override void OnEnable()
    {
        this.ListenWhileEnabled(EventName.LOADING_DOWNLOAD_UPDATE, OnDownloadUpdate);
        this.ListenWhileEnabled(EventName.LOADING_MERGE_RESOURCES, OnMergeResources);
        this.ListenWhileEnabled(EventName.LOADING_PROGRESSING, OnProgressing);
        this.ListenWhileEnabled(EventName.LOADING_MESSGE, text => TipTxt.Value = text);
        this.ListenWhileEnabled(EventName.GameConnectionOpen, OnGameConnectionOpen);
        Kernel.Event.Invoke(UIEventName.LoadingPanelOpen);
    }

    protected override void OnDisable()
    {
        SetHurry(false);
        Kernel.Event.Invoke(UIEventName.LoadingPanelClose);
        Tween.KillAll(this);
    }

    /// <summary>Now nothing of the old place is seen any more.</summary>
    protected override void OnOpenTweenEnd() => SetHurry(true);

    protected override void OnClose()
    {
        SetHurry(false);
        base.OnClose();
    }

    protected override GameTask<bool> OnOpen(ParamVo param)
    {
        _sceneKey = param.Get<string>() ?? "";
        if (_hasLook)
        {
            // Still open from another way: what fits that place need not fit this one.
            ShowLook();
        }

        return base.OnOpen(param);
    }

    protected override void Start() => ShowLook();

    protected override void OnUpdate(float dt)
    {
        if (Clock.RealTime >= _nextNetCheck)
        {
            _nextNetCheck = Clock.RealTime + CHECK_LOADING_TIME_GAP;
            CheckNetwork();
        }
    }

    protected override void OnEventOnClickPanelAction()
    {
        if (_tipList.Count > 0)
        {
            ChangeTip((_currentTipIdx + 1) % _tipList.Count);
        }
    }

    /// <summary>Picture and tips of the place that loads.</summary>
    private void ShowLook()
    {
        _hasLook = true;
        IGameplayConfig? tables = Kernel.Inst.GetModule<IGameplayConfig>();
        cfg.LoadingPanelConfig? look = tables?.Tables.LoadingPanelConfigs.GetOrDefault(_sceneKey) ?? tables?.Tables.LoadingPanelConfigs.GetOrDefault(UsualKey);
        string picture = string.IsNullOrWhiteSpace(look?.BgPath) ? UsualPicture : look.BgPath;
        BgImage.Sprite = Kernel.Inst.Assets!.Load<Sprite>(PictureFolder + picture);
        if (look?.LogoPosition is [var x, var y, ..])
        {
            // Wide screens are lower than the one for which the table was written.
            float highest = (OwnerRectTransform.Rect.Height - LogoRectTransform.Rect.Height) / 2;
            LogoRectTransform.AnchoredPosition = new Vector2(x, Math.Clamp(y, -highest, highest));
        }

        bool isUsual = picture.Contains(UsualKey, StringComparison.Ordinal);
        LogoHei.SceneObject.SetActive(isUsual);
        LogoRectTransform.SceneObject.SetActive(!isUsual);
        TipTxt.Value = Texts.Of("LoadingPanel.tip_default.txt_1");
        _tipList.Clear();
        foreach (int group in look?.TipGroups ?? [])
        {
            _tipList.AddRange(tables!.Tables.LoadingTipGroups.GetOrDefault(group)?.TipTxtKeys.Select(Texts.Of) ?? []);
        }

        // Each match brings two of these screens, and there are few tips.
        int first = RandomSource.Shared.Range(0, Math.Max(1, _tipList.Count));
        bool hasJustBeenRead = first < _tipList.Count && _tipList[first] == s_lastTip;
        _currentTipIdx = -1;
        ChangeTip(hasJustBeenRead ? (first + 1) % _tipList.Count : first);
    }

    private void ChangeTip(int index)
    {
        if (index != _currentTipIdx && index < _tipList.Count)
        {
            TipTxt.Value = s_lastTip = _tipList[index];
            _currentTipIdx = index;
        }
    }

    /// <summary>Frames are there for loading: they neither wait for their time nor draw what the panel hides.</summary>
    private static void SetHurry(bool isLoading)
    {
        Window.IsInHurry = isLoading;
        WorldRenderer.IsCovered = isLoading;
    }

    private void SetProgressValue(float target)
    {
        Tween.KillAll(this);
        Tween.Number(() => _progressValue, ShowProgress, Math.Clamp(target, 0, 1), ProgressSeconds, this);
    }

    private void ShowProgress(float value)
    {
        _progressValue = value;
        ProgressVal1.SetValue(value);
        ProgressVal2.SetValue(MathF.Floor(value * 100) * 0.01f);
    }

    private void OnProgressing(float progress)
    {
        if (progress >= BehindTheScreen)
        {
            SetHurry(false);
        }

        if (progress <= 1)
        {
            SetProgressValue(progress);
        }
    }

    private void OnDownloadUpdate(ulong downloaded, ulong total)
    {
        ulong done = Math.Min(downloaded, total);
        SetProgressValue(total == 0 ? 1 : (float)done / total);
        TipTxt.Value = Texts.Of(
            "LoadingPanel.txt_2", FileUtils.ConvertUlongToFileize(done, 2, Megabytes).Text, FileUtils.ConvertUlongToFileize(total, 2, Megabytes).Text, _speed.Update(done));
    }

    private void OnMergeResources(int merged, int total)
    {
        int done = Math.Min(merged, total);
        SetProgressValue(total == 0 ? 1 : (float)done / total);
        TipTxt.Value = Texts.Of("LoadingPanel.txt_3", done, total);
        if (merged >= total)
        {
            Close();
        }
    }

    private void CheckNetwork()
    {
        if (Device.IsInternetReachable || ServerConfig.IsOnThisMachine)
        {
            _checkFailedTimes = 0;
            return;
        }

        if (++_checkFailedTimes > LOADING_CHECK_TIMES && !Kernel.Inst.UI!.ActiveSelf(PanelName.CommonConfirm2Panel))
        {
            Network?.SetShowNetUIState(true);
            Kernel.Inst.UI.OpenPanel(PanelName.CommonConfirm2Panel, new CommonConfirmParam { Content = Texts.Of("LoadingPanel.txt_4"), ConfirmCallback = GiveUp, CanRefuse = true });
        }
    }

    private static void GiveUp()
    {
        Network?.CloseConnect();
        Network?.SetShowNetUIState(false);
        GamingPeripheralSystem.Instance.Logout();
    }

    private void OnGameConnectionOpen()
    {
        if (_checkFailedTimes >= LOADING_CHECK_TIMES && Kernel.Inst.UI!.ActiveSelf(PanelName.CommonConfirm2Panel))
        {
            Kernel.Inst.UI.ClosePanel(PanelName.CommonConfirm2Panel);
        }

        _checkFailedTimes = 0;
    }
}
