using I2.Loc;
using Tovan.CoreDefines.Enums;
using Tovan.CoreDefines.Interfaces;
using Tovan.Engine;
using Tovan.Vantorra.LogicDefines.Consts;
using Tovan.Vantorra.LogicDefines.Enums;
using Tovan.Vantorra.LogicDefines.Interfaces;
using Tovan.Vantorra.Sdk;

namespace Tovan.Vantorra.GamePlay;

// The rows of the pages.
public partial class SettingsPanel
{
    private static readonly (string Name, string Term)[] __LocalizationKeys = [("English", "Localization_English"), ("Arabic", "Localization_Arabic")];

    private readonly List<SettingItem> _graphics = [];
    private readonly List<SceneTabParts> _scenes = [];

    private static IDeviceInfoManager DeviceInfo => Kernel.Inst.GetModule<IDeviceInfoManager>()!;

    private void MakeSceneTabs()
    {
        for (int scene = 0; scene < 2; scene++)
        {
            int index = scene;
            SceneTabParts tab = new(SceneObject.Instantiate(TsfSubTabItemTemp.SceneObject, _sceneTabs).Transform);
            tab.Text.Value = tab.Chosen.Value = Texts.Of(scene == 0 ? "SettingsPanel.cs_32" : "SettingsPanel.cs_33");
            tab.Button.Clicked.Add(() => ChooseScene(index));
            _scenes.Add(tab);
        }
    }

    /// <param name="index">0 the hall, 1 the matches.</param>
    private void ChooseScene(int index)
    {
        for (int i = 0; i < _scenes.Count; i++)
        {
            _scenes[i].TsfSelect.SceneObject.SetActive(i == index);
        }

        SetGraphicsSettings(index == 1);
    }

    private void SetGraphicsSettings(bool isMatch)
    {
        foreach (SettingItem old in _graphics)
        {
            EngineObject.Destroy(old.Tf.SceneObject);
        }

        _graphics.Clear();
        foreach (GraphicsSettings.Row row in GraphicsSettings.Rows)
        {
            int most = GraphicsSettings.MostOf(row, isMatch, DeviceInfo, Device.SystemMemoryMb);
            if ((isMatch ? row.MatchKey : row.HallKey) is { } key && most >= 0)
            {
                _graphics.Add(AddRow(TsfGraphisList, row.Title, key, row.Choices.Take(most + 1).Select(static (term, value) => (Texts.Of(term), value)), (item, value) => OnClickGraphics(row, isMatch, item, value)));
            }
        }
    }

    private SettingItem AddRow(Transform page, string title, string key, IEnumerable<(string Label, int Value)> options, Action<SettingItem, int> onClick) =>
        new(SceneObject.Instantiate(TsfSettingItem.SceneObject, page).Transform, Texts.Of(title), key, TsfOptionItem, options, onClick);

    private static void OnClickGraphics(GraphicsSettings.Row row, bool isMatch, SettingItem item, int value)
    {
        SceneEnum scene = isMatch ? SceneEnum.Game : SceneEnum.Home;
        if (row.MatchKey == SettingsKey.HighFrameRate && value == 1 && DeviceInfo.GetMaxFrameRateLevel(DeviceInfo.GetGraphicsLevel(scene)) == 0)
        {
            Tip.Show(Texts.Of("SettingsPanel.cs_29"));
            return;
        }

        row.Apply(DeviceInfo, scene, value);
        item.SetOption(value);
    }

    /// <summary>One choice may change others: a level of quality sets most of them.</summary>
    private void OnSettingUpdate(string key, int val)
    {
        foreach (SettingItem item in _graphics)
        {
            if (item.SettingsKey == key)
            {
                item.CheckSavedSettings();
            }
        }
    }

    private void SetVolumeSetting()
    {
        foreach ((string title, EAudioPos place, EAudioType type) in (ReadOnlySpan<(string, EAudioPos, EAudioType)>)
        [
            ("SettingsPanel.cs_1", EAudioPos.MainVolume, EAudioType.Bk),
            ("InGameSettingsPanel_3", EAudioPos.OutsideGame, EAudioType.Bk),
            ("InGameSettingsPanel_4", EAudioPos.OutsideGame, EAudioType.SFX),
            ("InGameSettingsPanel_6", EAudioPos.VoiceVolume, EAudioType.Voice),
        ])
        {
            _ = new VolumeItem(SceneObject.Instantiate(TsfVolumeItem.SceneObject, TsfAudioContent).Transform, Texts.Of(title), place, type);
        }
    }

    private void SetControlSetting() =>
        AddRow(TsfControlList, "SettingsPanel.cs_23", SettingsKey.AirAttitudeAssist, [(Texts.Of("SettingsPanel.cs_12"), 1), (Texts.Of("SettingsPanel.cs_14"), 0)], static (item, value) =>
        {
            item.SetOption(value);
            Kernel.Event.Invoke(EventName.Setting_AirAttitudeAssist, value == 0);
        });

    /// <summary>Each language is written in its own letters.</summary>
    private void SetLanguageSettings()
    {
        int current = Array.FindIndex(__LocalizationKeys, static language => language.Name == I2LocalizeMgr.GetDefaultLanguage());
        Kernel.LocalSave.SetInt(SettingsKey.Language, Math.Max(0, current));
        AddRow(
            TsfLanguageList,
            "LoginLocalizationPanel_1",
            SettingsKey.Language,
            __LocalizationKeys.Select(static (language, i) => (Kernel.Inst.GetModule<ITranslateManager>()!.GetTranslation(language.Term, language.Name), i)),
            static (_, value) => AskForLanguage(__LocalizationKeys[value].Name));
    }

    private static void AskForLanguage(string language)
    {
        if (Localisation.CurrentLanguage == language)
        {
            return;
        }

        Kernel.Inst.UI!.OpenPanel(PanelName.CommonDialogPanel, new CommonDialogPanelData
        {
            Title = Texts.Of("GarageCarPanel.cs_1"),
            Content = Texts.Of("SettingsPanel.cs_30"),
            ConfirmCallback = () =>
            {
                I2LocalizeMgr.SaveDefaultLanguage(language);
                SDKUtils.RestartApp();
            },
        });
    }
}
