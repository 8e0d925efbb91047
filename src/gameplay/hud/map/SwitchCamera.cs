using System.Globalization;
using Qavi;
using QaviFramework;
using Tovan.Core;
using Tovan.Engine;
using Tovan.Engine.Interface;
using Tovan.Vantorra.LogicDefines.Consts;
using Tovan.Vantorra.Sdk;

namespace Tovan.Vantorra.GamePlay;

/// <summary>Unfolds the views of the own car and shows the one that is chosen, whoever chose it.</summary>
internal sealed class SwitchCamera : ILifetime
{
    private readonly RectTransform _grids;
    private readonly Toggle[] _toggles;
    private readonly Image _icon;

    public SwitchCamera(BasePanel panel, TovanButton button, RectTransform grids, Image icon)
    {
        DestroyToken = panel.DestroyToken;
        _grids = grids;
        _icon = icon;
        _toggles = _grids.SceneObject.GetComponentsInChildren<Toggle>(includeInactive: true);
        Fold(true);
        for (int i = 0; i < _toggles.Length; i++)
        {
            int index = i;
            _toggles[i].Changed.Add(isOn => OnToggleChanged(index, isOn));
        }

        button.Clicked.Add(OnClick);
        EscapeFolds.Let(_grids, () => Fold(true));
        this.Listen<int>(EventName.ON_CAMERA_INDEX_CHANGE, OnCameraIndexChange);

        // The player's view is kept from match to match, and may be there before the list is.
        OnCameraIndexChange(CarManager.Instance?.CameraController?.ActivePresetIndex ?? -1);
    }

    public CancellationToken DestroyToken { get; }

    private bool IsOpen => _grids.LocalScale.X > 0.5f;

    private void Fold(bool isFolded) => _grids.LocalScale = isFolded ? default : System.Numerics.Vector3.One;

    private void OnClick()
    {
        ThinkingDataImp.ModeTypeTrackAppClick("游戏页", "切换镜头", InGameTrackUtil.ModeType);
        Fold(IsOpen);
        if (IsOpen)
        {
            Transform button = _grids.Parent!;
            UIUtils.CheckClickOtherArea(_grids, touched => touched.Transform.IsChildOf(button), () => Fold(true), () => !IsOpen);
        }
    }

    private void OnToggleChanged(int index, bool isOn)
    {
        if (isOn)
        {
            Kernel.Event.Invoke(EventName.SET_CAMERA_INDEX, index);
            ChangeBtnCameraImageByIndex(index);
            Fold(true);
        }
    }

    private void OnCameraIndexChange(int index)
    {
        if (index >= 0 && index < _toggles.Length)
        {
            // A list that is not seen yet has no group to switch the others off.
            _toggles[index].SetSilently(true);
            foreach (Toggle other in _toggles)
            {
                other.SetSilently(other == _toggles[index]);
            }

            ChangeBtnCameraImageByIndex(index);
        }
        else if (index >= 0 && CarManager.Instance?.CameraController?.IsForWheels(index) != true)
        {
            Kernel.Log.Error(string.Create(CultureInfo.InvariantCulture, $"尝试切换 当前镜头选择UI没有配置过的镜头id[{index}]，请检查！"));
        }
    }

    private void ChangeBtnCameraImageByIndex(int index) => _icon.Sprite = new ViewParts(_toggles[index].Transform).Background.Sprite;
}
