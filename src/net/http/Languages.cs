namespace Tovan.Network.Configs;

/// <summary>The languages that regions offer.</summary>
public enum Languages
{
    zh_Hans = 0,
    zh_TW = 1,
    en = 2,
    ja = 3,
    ar = 4,
    ko = 5,
    th = 6,
    ms = 7,
    id = 8,
    vi = 9,
    tr = 10,
}
