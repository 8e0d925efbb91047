using System.Globalization;
using QaviFramework;
using Tovan.Engine;
using Tovan.Engine.Interface;
using Tovan.Engine.Picture;
using Tovan.Vantorra.LogicDefines.Consts;
using Tovan.Vantorra.LogicDefines.Enums;
using Tovan.Vantorra.LogicDefines.Interfaces;

namespace Tovan.Vantorra.GamePlay;

// The display of the mode, pictures of states, and ways to hide it all.
public static partial class UIUtils
{
    private const string CommonSprites = "Assets/Vantorra/Qavi/GamingPeripheralSystem/Common/Atlas/";
    private const string AvatarSprite = "Assets/Vantorra/Qavi/GamingPeripheralSystem/Login/Atlas/Avatar{0}_Create_M.png";
    private const string PraiseSprites = "Assets/Vantorra/Qavi/GamePlay/GameFreeRoam/Atlas/MulIcons/";
    private const string Layers = "QaviRoot/QaviCanvasRoot/QaviLayerRoot";
    private const string UICamera = "QaviRoot/QaviCanvasRoot/QaviCamera";

    /// <summary>The player reads how he has done. The match may go on without him.</summary>
    public static bool IsResultOpen => Kernel.Inst.UI is { } ui && (ui.ActiveSelf(PanelName.GameTeamResultPanel) || ui.ActiveSelf(PanelName.GameResultPanel));

    private static string? DisplayName => Kernel.Inst.GetModule<IGamePlay>()?.GameMode.ToPlayMode() switch
    {
        PlayMode.Solo => PanelName.GameHUDPanel,
        PlayMode.Team => MatchScreens.GameHUDTeamPanel,
        _ => null,
    };

    /// <summary>Opens the display of the mode at once, past the queue of opens and closes.</summary>
    /// <param name="stateEndTimestamp">Server time in milliseconds.</param>
    public static async GameTask ShowHUDPanel(long stateEndTimestamp)
    {
        if (DisplayName is { } name)
        {
            await PanelMgr.Inst.OpenPanelAsync(name, stateEndTimestamp);
        }
    }

    /// <summary>Shows it again after <see cref="HideHUDPanel"/>.</summary>
    public static void ShowHUDPanel()
    {
        if (DisplayName is { } name)
        {
            PanelMgr.Inst.Show(name, tween: false);
        }
    }

    public static void HideHUDPanel()
    {
        if (DisplayName is { } name)
        {
            PanelMgr.Inst.Hide(name, tween: false);
        }
    }

    public static bool ExistHUDPanel() => DisplayName is { } name && PanelMgr.Inst.ExistPanel(name);

    public static Sprite? GetDefaultHeadIcon(int gender) => Load(string.Format(CultureInfo.InvariantCulture, AvatarSprite, gender == 0 ? 1 : gender));

    public static Sprite? GetGenderSprite(int gender) => Load(CommonSprites + "Gender_Common_" + (gender == 2 ? "Female" : "Male.png"));

    /// <param name="responseMs">Milliseconds to the server and back.</param>
    public static Sprite? GetNetWorkState(long responseMs) => Load($"{CommonSprites}Wifi{responseMs switch { < 100 => 3, < 200 => 2, _ => 1 }}_Common_RT@2x.png");

    /// <param name="powerLevel">Percent.</param>
    public static Sprite? GetBatteryPower(float powerLevel) => Load($"{CommonSprites}Power{powerLevel switch { <= 20 => 1, <= 40 => 2, <= 100 => 3, _ => 1 }}_Common_RT@2x.png");

    public static Sprite? GetGoodGoodMulIcon(string IconName) => Load(PraiseSprites + IconName);

    /// <summary>Hides all screens and the marks over the road, for pictures without them. Only who wants an answer is still seen.</summary>
    public static void HideAllUI(bool isHide)
    {
        if (PanelMgr.Inst.FullScreenCanvas is { IsDestroyed: false } marks)
        {
            marks.SceneObject.GetOrAddComponent<CanvasGroup>().Alpha = isHide ? 0 : 1;
        }

        SceneObject? root = SceneObject.Find(Layers);
        HideUIUICamera(isHide);
        if (root is not null)
        {
            CanvasGroup group = root.GetOrAddComponent<CanvasGroup>();
            group.Alpha = isHide ? 0 : 1;
            group.CatchesHits = !isHide;
        }

        SetApart(PanelMgr.Inst.GetPanelInfo(PanelName.InvitationInFreeRoamPanel)?.UIBasePanel?.OwnerGameObject, isHide);
    }

    /// <summary>Shows a screen while all others are hidden.</summary>
    public static void SetApart(SceneObject? screen, bool isApart)
    {
        if (screen)
        {
            CanvasGroup group = screen.GetOrAddComponent<CanvasGroup>();
            group.Alpha = 1;
            group.IgnoresParents = isApart;
            ChangeLayer(screen, Engine.Layers.Number(isApart ? "Default" : "UI"));
        }
    }

    public static void HideUIUICamera(bool isHide)
    {
        if (SceneObject.Find(UICamera)?.GetComponent<Camera>() is { } camera)
        {
            camera.LayerMask = Engine.Layers.Mask(isHide ? "Default" : "UI");
        }
    }

    /// <summary>Hides the driving controls alone; they can still be used, also while all the rest is hidden.</summary>
    public static void SetUIPanelCanvasGroup(bool isHide)
    {
        if (PanelMgr.Inst.GetPanelInfo(PanelName.GameInputControllerPanel)?.UIBasePanel is { } controls)
        {
            CanvasGroup group = controls.OwnerGameObject.GetOrAddComponent<CanvasGroup>();
            group.Alpha = isHide ? 0 : 1;
            group.CatchesHits = true;
            group.IgnoresParents = true;
        }
    }

    public static void ChangeLayer(SceneObject obj, int layer) => obj.SetLayerInSubtree(layer);

    /// <summary>Tells of each touch that begins beside a window that pops up, as long as that is shown.</summary>
    /// <param name="predicate">Whether something that was touched belongs to the window.</param>
    /// <param name="breakFunc">Ends the watch.</param>
    public static void CheckClickOtherArea(RectTransform rect, Func<SceneObject, bool> predicate, Action? onClickOther, Func<bool>? breakFunc) =>
        WatchTouches(rect, predicate, onClickOther, breakFunc).Forget();

    public static bool CheckScreenInput() => Input.Touches is [{ Phase: TouchPhase.Began }, ..];

    private static Sprite? Load(string location) => Kernel.Inst.Assets!.Load<Sprite>(location);

    private static async GameTask WatchTouches(RectTransform rect, Func<SceneObject, bool> predicate, Action? onClickOther, Func<bool>? breakFunc)
    {
        List<RectTransform> touched = [];
        while (rect && rect.SceneObject.ActiveInHierarchy)
        {
            if (CheckScreenInput())
            {
                touched.Clear();
                Canvases.FindAll(Input.PointerPosition, touched);
                if (!touched.Exists(one => predicate(one.SceneObject)))
                {
                    onClickOther?.Invoke();
                }
            }

            if (breakFunc?.Invoke() == true)
            {
                return;
            }

            await GameTask.NextFrame();
        }
    }
}
