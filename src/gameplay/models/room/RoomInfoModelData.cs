using Room;
using Tovan.Vantorra.LogicDefines.Consts;

namespace Tovan.Vantorra.GamePlay.Model;

/// <summary>The waiting room in which the player sits.</summary>
public partial class RoomInfoModelData
{
    public int TeamSize => GetSetting(RoomSettingKey.TeamPlayerCount);

    /// <summary>0 for what is not set; the last entry counts.</summary>
    public int GetSetting(string key)
    {
        int value = 0;
        foreach (RoomSettingModelData setting in Settings)
        {
            if (setting.Key == key)
            {
                value = setting.Value;
            }
        }

        return value;
    }

    public bool GetSettingBool(string key) => GetSetting(key) == 1;

    public void SetSettings(IEnumerable<RoomSetting> settings)
    {
        Settings.Clear();
        foreach (RoomSetting setting in settings)
        {
            RoomSettingModelData model = new();
            model.From(setting);
            Settings.Add(model);
        }
    }
}
