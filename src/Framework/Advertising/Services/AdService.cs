namespace Corvel.Advertising.Services;

/// <summary>One registered service: its rules, and the channel on which it tells what happens.</summary>
public class AdService(string serviceName, AdWrapper advertisement, AdStatusListener listener, int priority = 0)
{
    public string ServiceName { get; } = serviceName;
    public AdWrapper Advertisement { get; } = advertisement;
    public AdStatusListener Listener { get; } = listener;
    public int Priority { get; } = priority;

    public record struct Info
    {
        /// <summary>Copies share its list: what one service has shown counts for all.</summary>
        public static Info Empty { get; } =
            new()
            {
                LocationsServed = new([AdStatusListener.DefaultServiceName]),
                LastShownLocation = "",
                ServiceName = "",
            };

        /// <summary>The last one first.</summary>
        public LinkedList<string> LocationsServed;
        public string LastShownLocation;

        /// <summary>In seconds since 1970.</summary>
        public double LastShownTime;
        public string ServiceName;
    }
}
