/*
 * Settles the player's public ID with the server before changed values are sent. ValidateUser
 * collects its callers' callbacks and keeps to one request at a time, whose answer reaches
 * ValidateSuccess or ValidateError. Success sets _isUserValidated and may begin a read or a forced
 * sync. An error can end the attempt, start a timer that calls ValidateUser again, or leave a flag
 * for OnInternetReachabilityChanged. EndValidation empties both callback fields and calls the ones
 * it was given.
 */
using Corvel.UserData;

namespace Corvel.Saving.Cloud;

/// <summary>Who the player is to the server. Nothing goes up or comes down before that is settled.</summary>
public sealed partial class CloudSaving
{
    /// <summary>
    /// An ID of 256 characters passes, one of 257 is refused.
    /// </summary>
    const int LongestId = 256;

    /// <summary>
    /// Set when an attempt ends offline; OnInternetReachabilityChanged clears it and tries again.
    /// </summary>
    bool _validateUserOnInternetReturn;
    bool _validationInProgress;
    bool _isUserValidated;
    AutoTimer? _validationAttemptTimer;
    /// <summary>
    /// Seconds of the latest wait. ValidateLater compares it with the limit, and the next wait is
    /// built on it.
    /// </summary>
    float _validationAttemptTime;
    /// <summary>
    /// Callbacks of joined calls add up here and stay through timed retries until EndValidation.
    /// </summary>
    Action? _onValidateSuccess;
    Action? _onValidateFailure;

    public bool IsUserValidated => _isUserValidated;
    static bool IsActive => Saves.Load(CloudSavingActiveSaveKey, false);

    public void ValidateUser(Action<bool>? onComplete)
    {
        // The other overload counts a validated user among those it cannot validate and would call
        // the failure callback, so this case is answered here.
        if (_isUserValidated)
            onComplete?.Invoke(true);
        else
            ValidateUser(() => onComplete?.Invoke(true), () => onComplete?.Invoke(false));
    }

    public void ValidateUser(Action? validateSuccess, Action? validateFailure)
    {
        _logger.Log("Attempting to validate user...");
        // A call during the wait takes the place of the retry. The field must also become null
        // after the timer has run out, as StartRequestAttemptTimer starts nothing while it holds
        // one.
        _validationAttemptTimer?.Dispose();
        _validationAttemptTimer = null;
        // A refusal is told to this caller alone; callbacks kept from earlier attempts stay where
        // they are.
        if (!_validationInProgress && !CanValidate())
        {
            ReportWhyNot();
            validateFailure?.Invoke();
            return;
        }
        // Added before the check below, so that a caller who comes during a request hears of its
        // answer without a second request.
        _onValidateSuccess += validateSuccess;
        _onValidateFailure += validateFailure;
        if (_validationInProgress)
        {
            _logger.Log("Validate user in progress. Appending callbacks...");
            return;
        }
        _validationInProgress = true;
        CloudRequest.Validate(
            _configuration!.TargetUrl,
            PublicId,
            PrivateId,
            _configuration.AccountTable,
            _configuration.DistributeNewIDs,
            ValidateSuccess,
            ValidateError
        );
    }

    /// <summary>
    /// Both instances must exist before PrivateId and PublicId are read, since these go through
    /// them. Without a public ID, an attempt is made only when cloud saving is saved as active.
    /// </summary>
    bool CanValidate() =>
        !_isUserValidated
        && _configurationFileReceived
        && UserDataLoaded
        && !_validationInProgress
        && _configuration is { Enabled: true }
        && PrivateId.Length > 0
        && (PublicId.Length > 0 || IsActive);

    static bool UserDataLoaded => !CorvelUserData.IsInstanceNull && !CloudUserData.IsInstanceNull;

    void ReportWhyNot()
    {
        // Spares the building of a list that Log would drop anyway.
        if (!_logger.DisplayLogs)
            return;
        // A missing instance is one of the reasons to report, so it is tested before the ID is
        // read through it.
        bool hasPublicId = !CloudUserData.IsInstanceNull && PublicId.Length > 0;
        List<string> lines =
        [
            "Unable to validate user due to one of the following being false.",
            $"User is not validated: {!_isUserValidated}",
            $"Configuration file has been received from the server: {_configurationFileReceived}",
            $"Corvel user data has finished loading: {!CorvelUserData.IsInstanceNull}",
            $"Cloud user data has finished loading: {!CloudUserData.IsInstanceNull}",
            $"Validation is not in-progress: {!_validationInProgress}",
            $"Configuration instance is not null: {_configuration != null}",
        ];
        if (_configuration != null)
            lines.Add($"CloudSaving configuration is enabled: {_configuration.Enabled}");
        lines.Add($"Private ID is not null/empty: {!CorvelUserData.IsInstanceNull && PrivateId.Length > 0}");
        lines.Add(
            hasPublicId
                ? "Public ID is not null/empty: true"
                : $"No Public ID found and SaveManager key \"{CloudSavingActiveSaveKey}\" (if cloud saving is active) is: {IsActive}"
        );
        _logger.Log(string.Join('\n', lines));
    }

    void ValidateSuccess(string id)
    {
        // An answer that arrives after the connection was lost counts as a connection error, so
        // validation is repeated once the connection returns.
        if (!_isInternetReachable)
        {
            ValidateError(Unreachable());
            return;
        }
        if (id.Length == 0)
        {
            _logger.Log(
                "Validate user success but empty string received from the server. This could indicate CloudSaving.DistributeNewIDs is false in the configuration file and this device has no pre-existing public ID."
            );
            EndValidation(_onValidateSuccess);
            return;
        }
        // Keeps a web page or a data object from being stored as an ID: "<html>" and "{}" both
        // fail at their first character.
        if (id.Length > LongestId || id.Any(c => char.IsWhiteSpace(c) || char.IsControl(c) || c is '<' or '>' or '{' or '}'))
        {
            ValidateError(new CloudRequestError("The answer is no ID.", WebState.ProcessingError, 0)); // it would replace the child's own
            return;
        }
        _logger.Log("Validate user success");
        // Both flags change before anything is started or called. SendChangedValues may be among
        // the listeners and would otherwise ask for validation again.
        _validationInProgress = false;
        _isUserValidated = true;
        // Compared before SavePublicId, which makes PublicId equal to id.
        bool isNew = id != PublicId;
        Zizorada.Log(ZizoradaTag, $"-CloudSaving- User ID is {(isNew ? "new" : "NOT new")}: {id}");
        if (isNew)
        {
            CloudUserData.Instance.SavePublicId(id);
            Saves.Save(ReadHasOccurredSaveKey, true);
            Saves.Save(ForceSyncRequestedSaveKey, true);
        }
        if (!IsReadComplete)
            ReadCloudData();
        else if (IsForceSyncDue)
        {
            SendTelemetry(TelemetryReadCancelled);
            ForceSyncLocalData(true, true); // also for a new ID: another computer may have brought the account to the server
        }
        // Listeners come after the start of a read, because SendChangedValues must be able to see
        // _readingData and hold back.
        EndValidation(_onValidateSuccess);
    }

    void ValidateError(CloudRequestError error)
    {
        // Cleared first, or the retry would only append its callbacks to a request that is over.
        _validationInProgress = false;
        _logger.Log($"Validate user error occurred. Error message: {error.ErrorMessage}.");
        _logger.Log($"Has result: {error.Result}.");
        _logger.Log($"HTTP error code: {error.ResponseCode}.");
        _logger.Log($"Corvel Internet is reachable: {_isInternetReachable}");
        // No timer is started here; the saved flag carries the matter over to the next launch.
        if (error.IsServerFault)
        {
            SendLocalDataOnLaunch(true);
            ReportHttpError(error, "validation");
            _logger.Log(
                "Unable to re-attempt validate user due HTTP error 500 series. Attempt to validate will occur again next app launch."
            );
            EndValidation(_onValidateFailure);
        }
        else if (error.IsFromServer && error.ResponseCode > 599)
            EndValidation(_onValidateFailure);
        else if (error.IsFromServer)
        {
            if (error.IsTooLarge)
            {
                Zizorada.LogError(ZizoradaTag, "-CloudSaving- Validation user error. URI/Payload too long/large.");
                ReportHttpError(error, "validation");
            }
            ValidateLater("Due to HTTP error 400 series re-attempting to validate user in {0} seconds...");
        }
        else if (error.Result == WebState.ConnectionError)
        {
            // With a connection the server is asked again after a wait. Without one a timer would
            // gain nothing, so the callbacks hear of failure now and the returning connection
            // brings the next attempt.
            if (_isInternetReachable)
                ValidateLater("Re-attempting to validate user in {0} seconds...");
            else
            {
                _validateUserOnInternetReturn = true;
                EndValidation(_onValidateFailure);
            }
        }
    }

    /// <summary>The callbacks stay and hear of the last attempt.</summary>
    void ValidateLater(string message)
    {
        // Counted from 0, the waits are 5, 10 and so on up to 60 seconds: twelve retries and 390
        // seconds of waiting before this gives up.
        if (_validationAttemptTime >= MaxRequestAttemptTime)
        {
            _logger.Log("Unable to re-attempt validate user due to timeout. Attempt again next app launch.");
            EndValidation(_onValidateFailure);
            return;
        }
        _logger.Log(string.Format(message, _validationAttemptTime));
        StartRequestAttemptTimer(ref _validationAttemptTimer, ref _validationAttemptTime, () => ValidateUser(null, null));
    }

    void EndValidation(Action? listeners)
    {
        // Emptied before the call, so that a callback which asks for validation again is kept for
        // the next round. The argument still holds the old callbacks, since delegates are
        // immutable.
        _onValidateSuccess = null;
        _onValidateFailure = null;
        listeners?.Invoke();
    }

    static CloudRequestError Unreachable() => new("Unreachable Internet", WebState.ConnectionError, 0);

    /// <summary>Each time five seconds later, up to a minute.</summary>
    static void StartRequestAttemptTimer(ref AutoTimer? timer, ref float delay, Action callback)
    {
        // A second call while a timer is held neither restarts it nor lengthens the delay.
        if (timer is not null)
            return;
        delay = Math.Min(delay + TimeBetweenRequestAttempts, MaxRequestAttemptTime);
        timer = new AutoTimer(delay);
        timer.Completed += _ => callback();
        timer.Start();
    }
}
