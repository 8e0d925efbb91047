using Tovan.Engine;
using Tovan.Engine.Interface;
using Tovan.Vantorra.LogicDefines.Enums;
using Tovan.Vantorra.LogicDefines.Interfaces;

namespace Tovan.Vantorra.Debug;

/// <content>The choices of the graphics level and what hangs on it. They show with the performance switches.</content>
public sealed partial class DebugPanel
{
    private static readonly string[] s_selectors = ["GraphicsQuality", "FPS", "Shadow", "AntiAliasing"];

    private static IDeviceInfoManager Grading => Kernel.Inst.GetModule<IDeviceInfoManager>()!;

    internal void SwitchPerformance() => ShowPerformance(!At("PerfSwitchPanel").SceneObject.ActiveSelf);

    /// <summary>They take the place of the small switches.</summary>
    internal void ShowPerformance(bool isShown)
    {
        SetActive("PerfSwitchPanel", isShown);
        SetActive("LoopScrollVertical", !isShown);
        foreach (string selector in s_selectors)
        {
            SetActive("Tools/" + selector, isShown);
        }

        if (isShown)
        {
            SetupSelectors();
        }
    }

    /// <summary>Reads all values again: others may have changed them.</summary>
    private void RefreshGraphicsSettingsUI()
    {
        foreach (ConsoleControl control in ConsoleControls.All)
        {
            control.Show(this);
        }
    }

    /// <summary>Several controls may show one value. What somebody is typing stays.</summary>
    internal void RefreshChoices()
    {
        foreach (ConsoleControl control in ConsoleControls.All.Where(static control => !control.IsTyped))
        {
            control.Show(this);
        }
    }

    private void SetupSelectors()
    {
        EGraphicsLevel level = Grading.GetGraphicsLevel();
        Fill<EGraphicsLevel>("GraphicsQuality", (int)Grading.GetMaxGraphicsLevel(), (int)level, SetGraphicsQualityToggle);
        Fill<EFrameRateLevel>("FPS", (int)Grading.GetMaxFrameRateLevel(level), (int)Grading.GetFrameRateLevel(), static index => Grading.SetFrameRateLevel((EFrameRateLevel)index));
        Fill<TAAQualityLevel>("AntiAliasing", (int)TAAQualityLevel.VeryHigh, (int)Grading.GetTAAQuality(), static index => Grading.SetTAAQuality((TAAQualityLevel)index));
    }

    /// <summary>A lower level may also lower how often pictures come.</summary>
    private void SetGraphicsQualityToggle(int index)
    {
        EGraphicsLevel level = (EGraphicsLevel)index;
        if (level == Grading.GetGraphicsLevel() || !Grading.SetGraphicsLevel(level))
        {
            return;
        }

        EFrameRateLevel most = Grading.GetMaxFrameRateLevel(level);
        if (most < Grading.GetFrameRateLevel())
        {
            Grading.SetFrameRateLevel(most);
        }

        SetupSelectors();
    }

    /// <summary>One toggle for each level up to the highest that this machine may have.</summary>
    private void Fill<TLevel>(string section, int most, int current, Action<int> choose) where TLevel : struct, Enum
    {
        Transform toggles = At(section + "/Toggles");
        SceneObject template = At(section + "/ToggleTemplate").SceneObject;
        for (int i = toggles.ChildCount - 1; i >= 0; i--)
        {
            EngineObject.Destroy(toggles.GetChild(i).SceneObject);
        }

        for (int i = 0; i <= most; i++)
        {
            int index = i;
            ToggleTemplateParts made = new(SceneObject.Instantiate(template, toggles).Transform);
            made.Root.SceneObject.SetActive(true);
            made.Label.Value = Enum.GetName((TLevel)(object)i)!;
            Toggle toggle = made.Toggle;
            toggle.Group = toggles.GetComponent<ToggleGroup>();
            toggle.SetSilently(i == current);
            toggle.Changed.Add(isOn =>
            {
                if (isOn)
                {
                    choose(index);
                }
            });
        }
    }
}
