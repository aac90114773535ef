/*
 * Holds the settings and the format of one sound track of a film as plain values, which the
 * setters store unchecked. VideoResource.SetClip writes the name, channel count and sample rate
 * from the film's track at the same index.
 */
namespace Corvel.Video;

[Authored]
public sealed class VideoAudioTrackData
{
    [Authored]
    string _name = "";

    [Authored]
    bool _isEnabled = true;

    [Authored]
    bool _isMuted;

    [Authored]
    float _volume = 1;

    /// <summary>
    /// Empty lets SetClip take the language of the film's track.
    /// VideoResource.GetAudioLanguageIndex compares it without regard to case.
    /// </summary>
    [Authored]
    string _language = "";

    [Authored]
    uint _sampleRate;

    [Authored]
    ushort _channelCount;

    public string Name
    {
        get => _name;
        set => _name = value;
    }
    public bool IsEnabled
    {
        get => _isEnabled;
        set => _isEnabled = value;
    }
    public bool IsMuted
    {
        get => _isMuted;
        set => _isMuted = value;
    }
    public float Volume
    {
        get => _volume;
        set => _volume = value;
    }
    public string Language
    {
        get => _language;
        set => _language = value;
    }
    public uint SampleRate
    {
        get => _sampleRate;
        set => _sampleRate = value;
    }
    public ushort ChannelCount
    {
        get => _channelCount;
        set => _channelCount = value;
    }

    public override string ToString() =>
        $"{nameof(VideoAudioTrackData)} (ChannelCount=\"{_channelCount}\", IsEnabled=\"{_isEnabled}\", IsMuted=\"{_isMuted}\", Language=\"{_language}\", Name=\"{_name}\", SampleRate=\"{_sampleRate}\", Volume=\"{_volume}\")";
}
