using System.Globalization;
using System.Text;
using Tovan.Core.Single;
using Tovan.Engine;
using VantorraV2.Http.PeripheralSystem.User;
using VantorraV2.User;

namespace Tovan.Vantorra.GamingPeripheralSystem;

/// <summary>Small settings that follow the account to every machine: guides that were seen, hints that were understood.</summary>
/// <remarks>The server keeps them as one text. What could not be read is never written over: until the account's own data has come, nothing is saved.</remarks>
public sealed class CustomDataManager : Singleton<CustomDataManager>
{
    private const char Separator = '\u0001';

    // Kept in the order in which keys came, which is the order of the stored text.
    private readonly OrderedDictionary<string, string> _dataDict = new(StringComparer.Ordinal);
    private readonly StringBuilder _sb = new();
    private bool _isFetched;
    private int _asked;
    private int _sent;
    private object? _onItsWay;

    private CustomDataManager()
    {
    }

    /// <summary>Ends also when the data cannot be had; false then.</summary>
    public async GameTask<bool> FetchNetData(Action? callback = null)
    {
        bool? isFetched = null;
        UserDataManager.Inst.ReqGetCustomData(
            new GetCustomDataCs(),
            reply =>
            {
                SetData(reply.Data);
                isFetched = _isFetched = true;
                callback?.Invoke();
            },
            (_, _, _) => isFetched = false);
        await GameTask.Until(() => isFetched is not null);
        return isFetched == true;
    }

    /// <summary>Adds and replaces; what the text does not name stays.</summary>
    public void SetData(string text)
    {
        string[] parts = text.Split(Separator);
        for (int i = 1; i < parts.Length; i += 2)
        {
            _dataDict[parts[i - 1]] = parts[i];
        }
    }

    public void ClearData()
    {
        _dataDict.Clear();
        _isFetched = false;
        _onItsWay = null;
    }

    /// <summary>The account forgets all of it, on the server too.</summary>
    public GameTask EraseData()
    {
        _dataDict.Clear();
        return SaveData();
    }

    /// <summary>One call at a time, and the next carries all that has changed since: calls can overtake each other, and the older text would stay.</summary>
    public async GameTask SaveData()
    {
        int asked = ++_asked;
        await GameTask.Until(() => _onItsWay is null);
        if (!_isFetched || _sent >= asked)
        {
            return;
        }

        _sent = _asked;
        object save = _onItsWay = new();
        bool isAnswered = false;
        UserDataManager.Inst.ReqSaveCustomData(new SaveCustomDataCs { Data = DataToString() }, _ => isAnswered = true, (_, _, _) => isAnswered = true);
        await GameTask.Until(() => isAnswered);
        if (_onItsWay == save)
        {
            _onItsWay = null;
        }
    }

    public string DataToString()
    {
        _sb.Clear();
        foreach ((string key, string value) in _dataDict)
        {
            (_sb.Length > 0 ? _sb.Append(Separator) : _sb).Append(key).Append(Separator).Append(value);
        }

        return _sb.ToString();
    }

    public void SetInt(string key, int value) => SetString(key, value.ToString(CultureInfo.InvariantCulture));

    public void SetBool(string key, bool value) => SetInt(key, value ? 1 : 0);

    public void SetFloat(string key, float value) => SetString(key, value.ToString(CultureInfo.InvariantCulture));

    public void SetString(string key, string value)
    {
        // Either would shift all pairs behind it.
        if (!key.Contains(Separator) && !value.Contains(Separator))
        {
            _dataDict[key] = value;
        }
    }

    public int GetInt(string key, int defaultValue) =>
        int.TryParse(GetString(key, defaultValue.ToString(CultureInfo.InvariantCulture)), NumberStyles.Integer, CultureInfo.InvariantCulture, out int value) ? value : defaultValue;

    public bool GetBool(string key, bool defaultValue) => GetInt(key, defaultValue ? 1 : 0) != 0;

    public float GetFloat(string key, float defaultValue) =>
        float.TryParse(GetString(key, defaultValue.ToString(CultureInfo.InvariantCulture)), NumberStyles.Float, CultureInfo.InvariantCulture, out float value) ? value : defaultValue;

    /// <summary>A missing key takes the default for good.</summary>
    public string GetString(string key, string defaultValue)
    {
        if (!_dataDict.TryGetValue(key, out string? value))
        {
            SetString(key, value = defaultValue);
        }

        return value;
    }
}
