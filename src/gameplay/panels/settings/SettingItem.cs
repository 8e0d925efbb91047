using System.Numerics;
using Tovan.Engine;
using Tovan.Vantorra.LogicDefines.Interfaces;

namespace Tovan.Vantorra.GamePlay;

/// <summary>A setting with a few choices. The light one is the one that holds.</summary>
internal sealed class SettingItem
{
    private readonly List<(int Value, string Label, Transform Button)> _optionList = [];
    private readonly SettingRowParts _parts;

    /// <param name="row">Fresh from the template.</param>
    public SettingItem(Transform row, string title, string settingsKey, Transform optionTemplate, IEnumerable<(string Label, int Value)> options, Action<SettingItem, int> onClick)
    {
        Tf = row;
        SettingsKey = settingsKey;
        _parts = new SettingRowParts(row);
        _parts.TxtType.Value = title;
        foreach ((string label, int value) in options)
        {
            SettingOptionParts option = new(SceneObject.Instantiate(optionTemplate.SceneObject, _parts.List).Transform);
            option.Text.Value = label;
            option.Button.Clicked.Add(() => onClick(this, value));
            _optionList.Add((value, label, option.Root));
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

        _parts.TsfSelect.SetParent(_optionList[index].Button, keepWorldPose: false);
        _parts.TsfSelect.LocalPosition = Vector3.Zero;
        _parts.Chosen.Value = _optionList[index].Label;
        return true;
    }
}
