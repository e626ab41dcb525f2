#pragma once
// The steps from the account into the world, and back:
//     account -> server list -> start -> connection -> character -> first data -> loading screen -> world
// If the connection is lost in the game, the client reconnects; when that takes long, the player may leave. If a login
// fails, the title screen opens, and keeps account and server.

#include <string>

namespace Login {

void requestLogin();    // asks for the account
void requestSwitch();   // asks for another account
void updateToken();     // for builds that compute the token themselves
void onRequestLogin();  // the account is known: loads the server list

void connect();     // to the address in master().login()
void disconnect();  // doesn't call the connection's callbacks
// shows the waiting indicator; after a timeout, returns to the title with this code
void waitForServer(const char* errorCode);
void backLogin();  // to the title

// Shared by login and reconnection.
void relogin();  // tries once to reconnect
void reloginLater();
void reloginAfter(double seconds);
void updateReloginTips();                      // shows or hides the sign for a lost connection
std::string failure(const std::string& code);  // "no answer", with the code for the support
void abortLogin(const std::string& code);      // returns to the title, and shows the code
void finishLogin();                            // all first data has arrived: the player is online

}
