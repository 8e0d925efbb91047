using System.Numerics;
using Qavi;
using Tovan.Core.Extends;
using Tovan.Engine;
using Tovan.Vantorra.LogicDefines.Interfaces;

namespace Tovan.Vantorra.GamePlay;

/// <summary>A setting with a few choices. The light one is the one that holds.</summary>
internal sealed class SettingItem
{
    private readonly List<(int Value, string Label, Transform Button)> _optionList = [];
    private readonly Transform TsfSelect;
    private readonly TovanText _selectedLabel;

    /// <param name="row">Fresh from the template.</param>
    public SettingItem(Transform row, string title, string settingsKey, Transform optionTemplate, IEnumerable<(string Label, int Value)> options, Action<SettingItem, int> onClick)
    {
        Tf = row;
        SettingsKey = settingsKey;
        row.GetComponentFromChild<TovanText>("TxtType")!.Value = title;
        TsfSelect = row.Find("TsfSelect")!;
        _selectedLabel = TsfSelect.GetComponentFromChild<TovanText>("TovanText")!;
        Transform list = row.Find("List")!;
        foreach ((string label, int value) in options)
        {
            Transform button = SceneObject.Instantiate(optionTemplate.SceneObject, list).Transform;
            button.GetComponentFromChild<TovanText>("Text")!.Value = label;
            button.GetComponent<TovanButton>()!.Clicked.Add(() => onClick(this, value));
            _optionList.Add((value, label, button));
        }

        CheckSavedSettings();
    }

    public Transform Tf { get; }

    public string SettingsKey { get; }

    public void SetOption(int optionValue)
    {
        Kernel.Inst.GetModule<ISettings>()!.SetSetting(SettingsKey, optionValue);
        Mark(optionValue);
    }

    /// <summary>What this device does not offer any more becomes the most that it does.</summary>
    public void CheckSavedSettings()
    {
        if (!Mark(Kernel.LocalSave.GetInt(SettingsKey, 0)))
        {
            SetOption(_optionList[^1].Value);
        }
    }

    private bool Mark(int value)
    {
        int index = _optionList.FindIndex(option => option.Value == value);
        if (index < 0)
        {
            return false;
        }

        TsfSelect.SetParent(_optionList[index].Button, keepWorldPose: false);
        TsfSelect.LocalPosition = Vector3.Zero;
        _selectedLabel.Value = _optionList[index].Label;
        return true;
    }
}
